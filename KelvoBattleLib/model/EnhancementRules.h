#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

struct ItemData;
struct ItemSchema;

// Conditions for strengthening, inheriting, identifying and more slots. Clients and servers decide them alike.
namespace EnhancementRules {

bool isStrengthenedBy(const ItemSchema& item, const ItemData& stone);
bool canGiveStrength(const ItemSchema& source);
bool canTakeStrength(const ItemSchema& target, const ItemSchema& source);  // the source is gone then
bool canReidentify(const ItemSchema& item);
bool canAddSlot(const ItemSchema& item);

}  // namespace EnhancementRules

}  // namespace KelvoBattleLib
