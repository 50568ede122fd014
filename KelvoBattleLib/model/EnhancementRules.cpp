/*
 * Decides from an item's table row, flags and current values which enhancements it can get. The
 * functions change nothing, and all of them return false for an item whose type has no row.
 */
#include "KelvoBattleLib/model/EnhancementRules.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace KelvoBattleLib::EnhancementRules {

bool isStrengthenedBy(const ItemSchema& item, const ItemData& stone) {
  auto row = item.data();
  auto type = row ? row->strengthenType() : StrengthenType::None;
  // None is ruled out first, so an item without a strengthen type is refused whatever the stone
  // lists.
  return type != StrengthenType::None && stone.kindType == ItemKindType::StrengthenStone &&
         stone.strengthenTypes.contains(type) && !item.GetFlag(ItemFlag::Locked) && !item.unidentified() &&
         !item.noStrengthen();
}

bool canTransferStrengthFrom(const ItemSchema& source) { return source.data() && source.strengthen.value != 0; }

bool canTransferStrength(const ItemSchema& source, const ItemSchema& target) {
  auto row = target.data(), from = source.data();
  // The target must be strictly weaker: +4 can take over +5, but another +5 can't. Only the lock
  // of the source counts, so a locked target is accepted.
  return row && from && target.Id != source.Id && target.strengthen.value < source.strengthen.value &&
         row->slot == from->slot && !row->isCostume() && !target.damaged() && !target.unidentified() &&
         !source.GetFlag(ItemFlag::Locked);
}

bool canReidentify(const ItemSchema& item) {
  auto row = item.data();
  return row && row->isEquip() && !row->isCashAccessory() && !item.unidentified() && !item.GetFlag(ItemFlag::Locked);
}

bool canAddSlot(const ItemSchema& item) {
  auto row = item.data();
  // The grade must be below Num4: the test has room at 2 and none at 3. A lock doesn't matter
  // here, but damage does.
  return row && row->HasOptionSlot() && !item.unidentified() && !item.damaged() &&
         item.optionSlotGrade.value < int(OptionSlotNum::Num4);
}

}  // namespace KelvoBattleLib::EnhancementRules
