#pragma once
#include "Kelvo/screens/items/BagList.h"

namespace Kelvo {

// The two sides of the storage window: the bag and the storage.
ENUM(StorageWidgetType, Inventory, Storage);

// The entries on each side of the storage window, by tab. Unlike in the bag, "All" includes materials.
namespace StorageList {

using Tab = BagList::Tab;
bool filterItem(Tab tab, ItemType type);
BagList::Items itemsOf(StorageWidgetType side, Tab tab, const TeamInfo& team);
BagList::Stacks stacksOf(StorageWidgetType side, Tab tab, const TeamInfo& team);
int CalcCount(StorageWidgetType side, Tab tab, const TeamInfo& team);  // counts only entries that take up room there

}  // namespace StorageList

}  // namespace Kelvo
