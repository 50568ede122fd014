#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// What can be made of a material. A tap on one tells the caller.
class CraftableGrid : public WidgetBase {
 public:
  void Set(ItemType /*material*/, Callback<ItemType> /*onclick*/) {}
  void OnClickCraftableAll() {}  // back to the first one
};

}  // namespace Kelvo
