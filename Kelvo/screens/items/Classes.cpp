/*
 * Hands the window, screen and component types of the item screens to three registration templates
 * of the program. The types travel as template arguments, so there are no objects to create or
 * pass, and one call of addItemClasses covers them all. A type's group follows from the template
 * that lists it, and the screens also get a path prefix. The includes bring in the class
 * definitions, so a new type needs both its header and a place in one of the lists.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/items/AlertEquipItemPopup.h"
#include "Kelvo/screens/items/boxes/OpenAllItemBox.h"
#include "Kelvo/screens/items/boxes/OpenBoxResultWindow.h"
#include "Kelvo/screens/items/details/AcquirableListWidget.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/screens/items/details/ItemDescWindow.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/screens/items/details/ItemSetBuffDescWidget.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/screens/items/EquipPanelWidget.h"
#include "Kelvo/screens/items/ExpConsumePotion.h"
#include "Kelvo/screens/items/filters/InventoryFilter.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionElement.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"
#include "Kelvo/screens/items/gathering/AutoCollectWindow.h"
#include "Kelvo/screens/items/gathering/HarvestResultPopUp.h"
#include "Kelvo/screens/items/gathering/HarvestWidget.h"
#include "Kelvo/screens/items/GetItemPopUp.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/items/ItemSlotWidget.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/screens/items/ItemTabNotifierWidget.h"
#include "Kelvo/screens/items/selling/ItemSellWindow.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/items/storage/ExpentionInvenWindow.h"
#include "Kelvo/screens/items/storage/SendSealedItemWidget.h"
#include "Kelvo/screens/items/storage/StorageItemDetailWindow.h"
#include "Kelvo/screens/items/storage/StoragePanes.h"
#include "Kelvo/screens/items/storage/StorageWindow.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"

namespace Kelvo {

void addItemClasses() {
  // ExpentionWarehouseWindow has no header of its own: it is declared beside ExpentionInvenWindow.
  addWindows<AutoCollectWindow, ExpentionInvenWindow, ExpentionWarehouseWindow, ItemDetailWindow, ItemSellWindow,
             ItemSplitWidget, OpenBoxResultWindow, StorageItemDetailWindow, StorageWindow>();
  // The prefix applies to the whole type list of a call, which is why a screen with another prefix
  // needs a call of its own. GetItemPopupController belongs here, while GetItemPopUp, which it
  // copies for each announcement, is in the component list below.
  addScreens<GetItemPopupController, ItemAvailableClassesDetailWindow, ItemTooltip>("ui/");
  addScreens<HarvestResultPopUp>("ui/popups/");
  // EquipSlotWidget adds nothing to ItemSlotWidget, yet it is a distinct type and so has its own
  // entry.
  addComponents<AcquirableListItem, AcquirableListWidget, AlertEquipItemPopup, AutoCollectItem, EquipPanelWidget,
                EquipSlotWidget, ExpConsumePotion, GetAbilityWidget, GetItemPopUp, HarvestWidget, InventoryCategoryTab,
                InventoryFilter, InventoryWidget, ItemAbilityWidget, ItemAbilityWidgetElem,
                ItemAvailableClassesDetailElem, ItemAvailableClassesWidget, ItemDescWindow, ItemFilterOptionElement,
                ItemFilterOptionWidget, ItemOptionElem, ItemOptionGrid, ItemOptionWidget, ItemSetBuffDescWidget,
                ItemSlotWidget, ItemTabNotifierWidget, ItemTooltipPetVehicle, OpenAllItemBox, SellWidget,
                SendSealedItemWidget, SetItemListItem, StorageInventoryWidget, StorageWidget, TempInventoryButton,
                TempInventoryWidget>();
}

}  // namespace Kelvo
