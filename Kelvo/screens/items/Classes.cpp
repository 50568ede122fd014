#include "Kelvo/Classes.h"

#include "Kelvo/screens/items/AcquirableListWidget.h"
#include "Kelvo/screens/items/AlertEquipItemPopup.h"
#include "Kelvo/screens/items/EquipPanelWidget.h"
#include "Kelvo/screens/items/ExpConsumePotion.h"
#include "Kelvo/screens/items/gathering/AutoCollectWindow.h"
#include "Kelvo/screens/items/gathering/HarvestResultPopUp.h"
#include "Kelvo/screens/items/gathering/HarvestWidget.h"
#include "Kelvo/screens/items/GetItemPopUp.h"
#include "Kelvo/screens/items/InventoryFilter.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/items/ItemAbilityWidget.h"
#include "Kelvo/screens/items/ItemAvailableClassesWidget.h"
#include "Kelvo/screens/items/ItemDescWindow.h"
#include "Kelvo/screens/items/ItemDetailWindow.h"
#include "Kelvo/screens/items/ItemFilterOptionElement.h"
#include "Kelvo/screens/items/ItemFilterOptionWidget.h"
#include "Kelvo/screens/items/ItemOptionWidget.h"
#include "Kelvo/screens/items/ItemSellWindow.h"
#include "Kelvo/screens/items/ItemSetBuffDescWidget.h"
#include "Kelvo/screens/items/ItemSlotWidget.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/screens/items/ItemTabNotifierWidget.h"
#include "Kelvo/screens/items/ItemTooltip.h"
#include "Kelvo/screens/items/OpenAllItemBox.h"
#include "Kelvo/screens/items/OpenBoxResultWindow.h"
#include "Kelvo/screens/items/SellWidget.h"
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
