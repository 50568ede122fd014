#pragma once
#include "Kelvo/screens/items/BagList.h"

namespace Kelvo {

// The two sides of the storage window: the bag, and what is stored.
ENUM(StorageWidgetType, Inventory, Storage);

// Content of both sides of the storage under their tabs. Here "All" has materials, too.
namespace StorageList {

using Tab = BagList::Tab;
bool filterItem(Tab tab, ItemType type);
BagList::Items itemsOf(StorageWidgetType side, Tab tab, const TeamInfo& team);
BagList::Stacks stacksOf(StorageWidgetType side, Tab tab, const TeamInfo& team);
int CalcCount(StorageWidgetType side, Tab tab, const TeamInfo& team);  // of what takes room there

}  // namespace StorageList

}  // namespace Kelvo
