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

// Storage of the player beside his bag, to move things from one to the other.
class StorageWindow : public WidgetWindow {
 public:
  Live<StorageInventoryWidget> inventoryWidget;
  Live<StorageWidget> storageWidget;
  Live<ItemSplitWidget> splitWidget;
  Live<SendSealedItemWidget> sendSealedItemWidget;
  Live<Node> detailWindowPivot;  // where the details open; the window itself when there is none
  FIELDS(base<WidgetWindow>(this), inventoryWidget, storageWidget, splitWidget, sendSealedItemWidget, detailWindowPivot)
  static void plain(Node& node);

  static Live<StorageWindow> instance();  // none until it was opened once
  static void InvalidateWnd();
  static void CloseItemDetailWnd();
  bool closeOthers() const override { return false; }

  void showDetail(const Ref<IBelongItem>& entry, StorageWidgetType side);
  void OnTransfer(const Ref<IBelongItem>& entry);  // to the other side
  void OnOpenSendItemWidget(const Ref<IBelongItem>& entry);
  void CloseSubWindow();  // the uppermost
  void CloseDetailWindow();
  void CloseSplitWindow();
  const Ref<ItemSchema>& SelectedItem() const { return selectedItem_; }  // that is to be sent
  int GetDropData();  // the type of what is shown, if it can go on a shortcut; else 0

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
  OpenRequest asked_;  // one thing moves at a time
};

}  // namespace Kelvo
