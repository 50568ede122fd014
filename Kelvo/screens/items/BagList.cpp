/*
 * Selects, sorts and arranges what a tab of the bag shows. itemsOf and stacksOf filter the
 * inventory with filterItem, set joins both lists, and at finds the entry for a cell. fixedCount_
 * marks the end of the pinned entries, so it has to be set together with entries_.
 */
#include "Kelvo/screens/items/BagList.h"

#include <algorithm>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {

bool BagList::filterItem(Tab tab, ItemType type) {
  auto item = Data::GetItemData(type);
  if (!item) return false;
  switch (tab) {
    case Tab::All:
      return !item->isCostume() && !item->isMaterial();
    case Tab::Equip:
      return item->isEquip();
    case Tab::Consumable:
      return item->isConsumption();
    case Tab::Etc:
      return item->isMaterial();
  }
  return false;
}

int BagList::CalcCount(Tab tab, const Inventory& inventory) {
  auto count = [=](auto& entries) {
    return int(std::ranges::count_if(entries, [=](auto& entry) { return filterItem(tab, entry->itemType()); }));
  };
  // Crafting materials have a list of their own, so the other two needn't be searched for them.
  return tab == Tab::Etc ? count(inventory.craftMaterials) : count(inventory.items) + count(inventory.stackables);
}

BagList::Items BagList::itemsOf(Tab tab, const TeamInfo& team) {
  auto items = team.inventory->FindAllItems([=](auto& item) { return filterItem(tab, item.itemType()); }, false);
  sort(items, team.level());
  return items;
}

void BagList::sort(Items& items, int level, bool bestFirst) {
  auto& table = *Data::table<ItemTable>();
  std::ranges::stable_sort(items, [&](auto& l, auto& r) { return table.CompareTo(level, *l, *r, !bestFirst) < 0; });
}

BagList::Stacks BagList::stacksOf(Tab tab, const TeamInfo& team) {
  auto stacks = team.inventory->FindAllMaterials([=](auto& stack) { return filterItem(tab, stack.type()); });
  std::ranges::stable_sort(stacks, {}, [](auto& stack) { return stack->subId; });
  return stacks;
}

void BagList::set(const Items& items, const Stacks& stacks, bool fixedFirst) {
  entries_.clear();
  // If `fixedFirst` is false, nothing counts as pinned: the first pass adds no entry and
  // fixedCount_ becomes 0.
  for (bool fixed : {true, false}) {
    auto add = [&](auto& entries) {
      for (auto& entry : entries)
        if ((fixedFirst && entry->isFixed()) == fixed) entries_.add(entry);
    };
    add(items);
    add(stacks);
    if (fixed) fixedCount_ = entries_.size();
  }
}

int BagList::cellCount(int minCount) const {
  int count = std::max(entries_.size(), minCount);
  // For 21 entries this is (21 + 4) / 5 * 5 = 25.
  return (count + lineLength - 1) / lineLength * lineLength;
}

Ref<IBelongItem> BagList::at(int cell, bool reversed) const {
  // With 2 pinned entries out of 7, cell 2 shows entry 7 - 1 - 2 + 2 = 6 and cell 6 shows entry 2.
  if (reversed && cell >= fixedCount_ && cell < entries_.size()) cell = entries_.size() - 1 - cell + fixedCount_;
  return entries_.get(cell);
}

}  // namespace Kelvo
