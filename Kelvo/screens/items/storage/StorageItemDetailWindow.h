#pragma once
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/storage/StorageList.h"

namespace Kelvo {

// The details of a thing in the storage window, where it can only go to the other side, or to another character.
class StorageItemDetailWindow : public ItemDetailWindow {
 public:
  Live<Button> Btn_TransferItem, Btn_SendItemToOther;
  Live<Node> noStorage, noSendItem;
  FIELDS(base<ItemDetailWindow>(this), Btn_TransferItem, Btn_SendItemToOther, noStorage, noSendItem)
  static void plain(Node& node);

  StorageWidgetType widgetType{};  // where the thing lies
  Callback<const Ref<IBelongItem>&> onTransferCallback, onOpenSendItemWidgetCallback;

  void DoInvalidate() override;
  void onWake() override;

 protected:
  ItemControlState check(ItemControl) const override { return {}; }  // nothing else is done here
  void teach() override {}
};

}  // namespace Kelvo
