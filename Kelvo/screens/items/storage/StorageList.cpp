/*
 * Picks and counts the entries of the bag or the storage for one tab. Lists and counts go through
 * the same type filter, so the number on a tab follows the same rule as its cells.
 */
#include "Kelvo/screens/items/storage/StorageList.h"

#include <algorithm>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo::StorageList {

// On the All tab a type is dropped if it has no row in the item table or is a costume. The other
// tabs keep the bag's own rule.
bool filterItem(Tab tab, ItemType type) {
  if (tab != Tab::All) return BagList::filterItem(tab, type);
  auto row = Data::GetItemData(type);
  return row && !row->isCostume();
}

// The record may be missing if the player has never opened his storage.
static const WarehouseInfo& storageOf(const TeamInfo& team) {
  // One shared empty record stands in, so callers get empty lists and a count of 0 without a null
  // check.
  static const WarehouseInfo none;
  return team.warehouse ? *team.warehouse : none;
}

BagList::Items itemsOf(StorageWidgetType side, Tab tab, const TeamInfo& team) {
  auto passes = [=](const ItemSchema& item) { return filterItem(tab, item.itemType()); };
  auto items = side == StorageWidgetType::Inventory ? team.inventory->FindAllItems(passes, false)
                                                    : storageOf(team).FindAllItems(passes);
  // Only items are sorted here, while stacks keep the order in which the search returns them.
  BagList::sort(items, team.level());
  return items;
}

BagList::Stacks stacksOf(StorageWidgetType side, Tab tab, const TeamInfo& team) {
  auto passes = [=](const MaterialSchema& stack) { return filterItem(tab, stack.type()); };
  return side == StorageWidgetType::Inventory ? team.inventory->FindAllMaterials(passes)
                                              : storageOf(team).FindAllMaterials(passes);
}

// Counts entries and not pieces: 3 items and 2 stacks of 50 that pass the filter give 5.
int CalcCount(StorageWidgetType side, Tab tab, const TeamInfo& team) {
  auto count = [=](auto& entries) {
    return int(std::ranges::count_if(entries, [=](auto& entry) { return filterItem(tab, entry->itemType()); }));
  };
  return side == StorageWidgetType::Inventory ? count(team.inventory->items) + count(team.inventory->stackables)
                                              : count(storageOf(team).items) + count(storageOf(team).materials);
}

}  // namespace Kelvo::StorageList
