#pragma once
#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/screens/items/storage/StorageList.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "KelvoBattleLib/messages/items/WarehouseMessages.h"

namespace Kelvo {

class SendSealedItemWidget;
class StorageInventoryWidget;
class StorageItemDetailWindow;
class StorageWidget;

// The player's storage next to his bag, for moving items between them.
class StorageWindow : public WidgetWindow {
 public:
  Live<StorageInventoryWidget> inventoryWidget;
  Live<StorageWidget> storageWidget;
  Live<ItemSplitWidget> splitWidget;
  Live<SendSealedItemWidget> sendSealedItemWidget;
  Live<Node> detailWindowPivot;  // parent of the details; defaults to the window itself
  FIELDS(base<WidgetWindow>(this), inventoryWidget, storageWidget, splitWidget, sendSealedItemWidget, detailWindowPivot)
  void plain(Node& node);

  static Live<StorageWindow> instance();  // null until the window was opened once
  static void InvalidateWnd();
  static void CloseItemDetailWnd();
  bool closeOthers() const override { return false; }

  void showDetail(const Ref<IBelongItem>& entry, StorageWidgetType side);
  void OnTransfer(const Ref<IBelongItem>& entry);  // moves the entry to the other side
  void OnOpenSendItemWidget(const Ref<IBelongItem>& entry);
  void CloseSubWindow();  // closes the front panel
  void CloseDetailWindow();
  void CloseSplitWindow();
  const Ref<ItemSchema>& SelectedItem() const { return selectedItem_; }  // the item to send to another character
  int GetDropData();  // the type of the shown item if it can be put on a shortcut, else 0

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;

 private:
  Live<StorageItemDetailWindow> detailWindow(bool load = true);
  void moveItem(uint64_t id, WAREHOUSE_ACTION_TYPE way);
  void ProcessMoveMaterial(const Ref<MaterialSchema>& stack, WAREHOUSE_ACTION_TYPE way);
  void RequestMoveMaterial(ItemType type, int count, WAREHOUSE_ACTION_TYPE way);
  void onMoved();

  DelayedUILoader<StorageItemDetailWindow> detailWindow_{
      [this] { return detailWindowPivot ? detailWindowPivot : node(); }, "Ui/Windows/StorageItemDetailWindow.template"};
  Ref<ItemSchema> selectedItem_;
  OpenRequest openRequest_;  // blocks further transfers until the reply arrives
};

}  // namespace Kelvo
