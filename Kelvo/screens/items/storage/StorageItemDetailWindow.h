#pragma once
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/storage/StorageList.h"

namespace Kelvo {

// Details of an item in the storage window, where it can only be moved to the other side or sent to another character.
class StorageItemDetailWindow : public ItemDetailWindow {
 public:
  Live<Button> Btn_TransferItem, Btn_SendItemToOther;
  Live<Node> noStorage, noSendItem;
  FIELDS(base<ItemDetailWindow>(this), Btn_TransferItem, Btn_SendItemToOther, noStorage, noSendItem)
  void plain(Node& node);

  StorageWidgetType widgetType{};  // the side that holds the item
  Callback<const Ref<IBelongItem>&> onTransferCallback, onOpenSendItemWidgetCallback;

  void DoInvalidate() override;
  void onWake() override;

 protected:
  ItemControlState check(ItemControl) const override { return {}; }  // offers none of the usual actions
  void registerTutorials() override {}
};

}  // namespace Kelvo
