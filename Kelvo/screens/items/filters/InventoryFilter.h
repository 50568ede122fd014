#pragma once
#include "Kelvo/ui/lists/TabMenu.h"

namespace Kelvo {

class InventoryWidget;

// A tab for an equipment slot that the bag can highlight.
class InventoryCategoryTab : public TabMenu {
 public:
  ItemSlotType slotType{};
  FIELDS(base<TabMenu>(this), slotType)
};

// A bar of these tabs inside the bag.
class InventoryFilter : public WidgetBase {
 public:
  ItemKindType kindType{};
  List<Live<InventoryCategoryTab>> tabs = empty;
  FIELDS(kindType, tabs)
  void onFilterChanged(ItemSlotType slotType);
  void Show(bool show) override;
};

}  // namespace Kelvo
