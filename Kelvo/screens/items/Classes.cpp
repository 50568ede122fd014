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
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemTabNotifierWidget)

void addItemClasses() {
  addComponentClasses({
      &componentClass<AcquirableListItem>(),
      &componentClass<AcquirableListWidget>(),
      &componentClass<AlertEquipItemPopup>(),
      &componentClass<AutoCollectItem>(),
      window<AutoCollectWindow>(),
      &componentClass<EquipPanelWidget>(),
      &componentClass<EquipSlotWidget>(),
      &componentClass<ExpConsumePotion>(),
      window<ExpentionInvenWindow>(),
      window<ExpentionWarehouseWindow>(),
      &componentClass<GetAbilityWidget>(),
      &componentClass<GetItemPopUp>(),
      {&componentClass<GetItemPopupController>(), "ui/getitempopupcontroller.template"},
      {&componentClass<HarvestResultPopUp>(), "ui/popups/harvestresultpopup.template"},
      &componentClass<HarvestWidget>(),
      &componentClass<InventoryCategoryTab>(),
      &componentClass<InventoryFilter>(),
      &componentClass<InventoryWidget>(),
      &componentClass<ItemAbilityWidget>(),
      &componentClass<ItemAbilityWidgetElem>(),
      &componentClass<ItemAvailableClassesDetailElem>(),
      {&componentClass<ItemAvailableClassesDetailWindow>(), "ui/itemavailableclassesdetailwindow.template"},
      &componentClass<ItemAvailableClassesWidget>(),
      &componentClass<ItemDescWindow>(),
      window<ItemDetailWindow>(),
      &componentClass<ItemFilterOptionElement>(),
      &componentClass<ItemFilterOptionWidget>(),
      &componentClass<ItemOptionElem>(),
      &componentClass<ItemOptionGrid>(),
      &componentClass<ItemOptionWidget>(),
      window<ItemSellWindow>(),
      &componentClass<ItemSetBuffDescWidget>(),
      &componentClass<ItemSlotWidget>(),
      window<ItemSplitWidget>(),
      &componentClass<ItemTabNotifierWidget>(),
      {&componentClass<ItemTooltip>(), "ui/itemtooltip.template"},
      &componentClass<ItemTooltipPetVehicle>(),
      &componentClass<OpenAllItemBox>(),
      window<OpenBoxResultWindow>(),
      &componentClass<SellWidget>(),
      &componentClass<SendSealedItemWidget>(),
      &componentClass<SetItemListItem>(),
      &componentClass<StorageInventoryWidget>(),
      window<StorageItemDetailWindow>(),
      &componentClass<StorageWidget>(),
      window<StorageWindow>(),
      &componentClass<TempInventoryButton>(),
      &componentClass<TempInventoryWidget>(),
  });
}

}  // namespace Kelvo
