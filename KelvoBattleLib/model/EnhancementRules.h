#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

struct ItemData;
struct ItemSchema;

// Conditions for strengthening an item, transferring its strength, identifying it again and adding option slots. Shared
// by clients and servers.
namespace EnhancementRules {

bool isStrengthenedBy(const ItemSchema& item, const ItemData& stone);
bool canGiveStrength(const ItemSchema& source);
bool canTakeStrength(const ItemSchema& target, const ItemSchema& source);  // the transfer destroys the source item
bool canReidentify(const ItemSchema& item);
bool canAddSlot(const ItemSchema& item);

}  // namespace EnhancementRules

}  // namespace KelvoBattleLib
