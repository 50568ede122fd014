/*
 * Keeps the category tabs in step with the slot type that the surrounding inventory filters by.
 */
#include "Kelvo/screens/items/filters/InventoryFilter.h"

#include "Kelvo/screens/items/InventoryWidget.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InventoryCategoryTab, InventoryFilter)

void InventoryFilter::Show(bool show) {
  WidgetBase::Show(show);
  auto inventory = show ? getParent<InventoryWidget>() : nullptr;
  if (inventory)
    inventory->onFilterChanged = [self = Live(*this)](ItemSlotType slotType) {
      // The inventory may outlive this filter, so the callback holds a Live reference and checks
      // it.
      if (self) self->onFilterChanged(slotType);
    };
}

void InventoryFilter::onFilterChanged(ItemSlotType slotType) {
  for (auto& tab : tabs)
    if (tab) tab->setSelected(tab->slotType == slotType);
}

}  // namespace Kelvo
