#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

struct ItemData;
struct ItemSchema;

// Conditions for strengthening an item, transferring its strength, identifying it again and adding option slots. Shared
// by clients and servers.
namespace EnhancementRules {

bool isStrengthenedBy(const ItemSchema& item, const ItemData& stone);
bool canTransferStrengthFrom(const ItemSchema& source);  // the transfer destroys the source item
bool canTransferStrength(const ItemSchema& source, const ItemSchema& target);
bool canReidentify(const ItemSchema& item);
bool canAddSlot(const ItemSchema& item);

}  // namespace EnhancementRules

}  // namespace KelvoBattleLib
