/*
 * Runs the storage window and moves entries between the bag and the storage. A tap in a pane leads
 * to showDetail, which gives the details window the entry, its side and two callbacks. A transfer
 * is first checked against the local rules, then requested from the server, and applied to the
 * local team only when the reply arrives. Stacks can pass through the split widget on the way to
 * choose an amount. The split, send and details layers lie over the panes and are hidden whenever
 * the window opens.
 */
#include "Kelvo/screens/items/storage/StorageWindow.h"

#include <climits>

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/items/storage/SendSealedItemWidget.h"
#include "Kelvo/screens/items/storage/StorageItemDetailWindow.h"
#include "Kelvo/screens/items/storage/StoragePanes.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/StorageRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

RECORDS(StorageWindow)

using SceneHelper::setActive;
static constexpr auto timing = "StorageWindow";

void StorageWindow::plain(Node& node) {
  CloseWindowBtn::addPlain(node);
  inventoryWidget = addPlain<StorageInventoryWidget>(node, "bag");
  storageWidget = addPlain<StorageWidget>(node, "storage");
  splitWidget = addPlain<ItemSplitWidget>(node, "split");
  splitWidget->node().setActive(false);
  sendSealedItemWidget = addPlain<SendSealedItemWidget>(node, "send");
  sendSealedItemWidget->node().setActive(false);
  auto& values = node.add<OpenInfoBar>();
  values.coin = values.cash = values.wrappingpoint = true;
  skipPlainFields(node, {"detailWindowPivot"});
}

Live<StorageWindow> StorageWindow::instance() { return WindowManager::get<StorageWindow>(false); }
// This and the next helper can be called at any time, as they do nothing while there is no window.
void StorageWindow::InvalidateWnd() {
  if (auto window = instance()) window->Invalidate();
}
void StorageWindow::CloseItemDetailWnd() {
  if (auto window = instance()) window->CloseDetailWindow();
}

void StorageWindow::onWake() {
  for (Live<WidgetBase> layer : {Live<WidgetBase>(splitWidget), Live<WidgetBase>(sendSealedItemWidget)})
    if (layer) layer->node().setParent(&node(), false);  // covers the whole window
  // Changes before the first load are skipped, because the storage pane redraws itself when its
  // content arrives.
  Session::onModifiedInventory.add(*this, [](StorageWindow& self) {
    if (self.storageWidget && self.storageWidget->IsLoadWarehouse()) self.Invalidate();
  });
}

void StorageWindow::onEnable() { StepTime::check(timing, "shown"); }

void StorageWindow::Show(bool show) {
  // Both modes follow `show`, so each opening needs a matching Show(false) to switch them off
  // again.
  if (BattleCamera::instance) BattleCamera::instance->SetSideMode(show);
  DragHandler::SetDragMode(show);
  if (show) {
    StepTime::start(timing);
    // Layers left open from the last time would still show an old entry. The details are asked for
    // with false, so that they aren't loaded just to be hidden.
    for (Live<WidgetBase> layer :
         {Live<WidgetBase>(splitWidget), Live<WidgetBase>(sendSealedItemWidget), Live<WidgetBase>(detailWindow(false))})
      setActive(layer, false);
    // The panes are prepared before the base shows the window. The storage pane may send its load
    // request here.
    if (inventoryWidget) inventoryWidget->init();
    if (storageWidget) storageWidget->init();
    if (auto menu = MainUI::mainMenuWindow()) menu->CloseToggleMenu();
  } else if (auto shortcuts = ShortcutSlotDataMgr::Instance) {
    shortcuts->refreshSlotUI();
  }
  WidgetWindow::Show(show);
}

void StorageWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // The panes are redrawn at once, so the time check below includes their work. The details are
  // only marked for redrawing, and only while they are open.
  for (Live<WidgetBase> pane : {Live<WidgetBase>(inventoryWidget), Live<WidgetBase>(storageWidget)}) {
    setActive(pane, true);
    if (pane) pane->InvalidateNow();
  }
  if (auto details = detailWindow(false); details && details->isActive()) details->Invalidate();
  StepTime::check(timing, "invalidate5");
  // Ends the measurement that Show started.
  StepTime::end(timing, true);
}

// Closes at most one layer per call, the first open one in this order: split, details, sale. If
// the split lies over the details, the first call closes the split and the next one the details.
void StorageWindow::CloseSubWindow() {
  auto sale = inventoryWidget ? inventoryWidget->sellWidget : nullptr;
  for (Live<WidgetBase> layer :
       {Live<WidgetBase>(splitWidget), Live<WidgetBase>(detailWindow(false)), Live<WidgetBase>(sale)})
    if (layer && layer->isActive()) {
      layer->Close();
      return;
    }
}

// Closes one open layer and the window in the same call. A further layer that is still open is
// hidden by the next Show(true).
bool StorageWindow::Close() {
  CloseSubWindow();
  if (inventoryWidget) inventoryWidget->Close();
  return WidgetWindow::Close();
}

void StorageWindow::CloseDetailWindow() {
  if (auto details = detailWindow(false); details && details->isActive()) details->Close();
}
void StorageWindow::CloseSplitWindow() {
  if (splitWidget && splitWidget->isActive()) splitWidget->Close();
}

// --- moving and sending items

Live<StorageItemDetailWindow> StorageWindow::detailWindow(bool load) { return detailWindow_.Get(load); }

int StorageWindow::GetDropData() {
  auto details = detailWindow(false);
  return details ? details->GetDropData() : 0;
}

// Entries without table data are ignored. The entry and its side must be set before Show, since
// the details use the side to decide whether sending is offered, and OnTransfer later reads the
// direction from it.
void StorageWindow::showDetail(const Ref<IBelongItem>& entry, StorageWidgetType side) {
  auto details = detailWindow();
  if (!details || !entry->data()) return;
  // The callbacks hold this handle instead of a plain pointer and test it, so a press after the
  // window is gone does nothing.
  auto self = Live(*this);
  details->param = entry;
  details->widgetType = side;
  details->onTransferCallback = [self](const Ref<IBelongItem>& entry) {
    if (self) self->OnTransfer(entry);
  };
  details->onOpenSendItemWidgetCallback = [self](const Ref<IBelongItem>& entry) {
    if (self) self->OnOpenSendItemWidget(entry);
  };
  details->Show(true);
}

// The direction depends on the side that was opened: an entry of the storage goes to the bag, and
// one of the bag goes to the storage.
void StorageWindow::OnTransfer(const Ref<IBelongItem>& entry) {
  // A press during an open request is dropped, so the same entry isn't requested twice.
  if (!entry || openRequest_) return;
  auto side = detailWindow()->widgetType;
  Logger::log("StorageWidgetType:" + toText(side));
  auto way =
      side == StorageWidgetType::Storage ? WAREHOUSE_ACTION_TYPE::TO_INVENTORY : WAREHOUSE_ACTION_TYPE::TO_WAREHOUSE;
  // Checking here saves a request that the rules already refuse. The message key is built from the
  // refusal's name in lower case, so a new refusal needs a text under "warehouse." with that name.
  auto refusal = StorageRules::check(*Session::getTeamInfo(), *entry, way);
  if (refusal != StorageRules::Refusal::None)
    Toast::ShowMsg(Toast::Key("warehouse." + lower(toText(refusal))));
  else if (auto stack = entry.as<MaterialSchema>())
    ProcessMoveMaterial(stack, way);
  else
    moveItem(entry->ID(), way);
}

// The details stay open until the reply, when onMoved closes them.
void StorageWindow::moveItem(uint64_t id, WAREHOUSE_ACTION_TYPE way) {
  auto request = make<WarehouseItem>();
  request->actionType = way;
  request->item_id = id;
  openRequest_ = request;
  NetMsgExtension::RequestWithLock(request, *this, [way](StorageWindow& self, WarehouseItem::Result& reply) {
    // Uses the id from the reply and the same rules module as the check, which keeps the local
    // team in step with the server.
    StorageRules::moveItem(*Session::getTeamInfo(), reply.item_id, way);
    self.onMoved();
  });
}

// A stack of 1 is requested directly, as there is nothing to choose. A stack of 20 opens the split
// widget with 20 passed for both amounts, and the request follows only from its callback. Without
// a split widget the whole stack moves.
void StorageWindow::ProcessMoveMaterial(const Ref<MaterialSchema>& stack, WAREHOUSE_ACTION_TYPE way) {
  if (stack->num < 1) return Logger::error(format("Wrong material num : {0}", stack->num));
  if (stack->num == 1 || !splitWidget) return RequestMoveMaterial(stack->type(), stack->num, way);
  splitWidget->Set(stack, stack->num, stack->num,
                   [self = Live(*this), way](const Ref<MaterialSchema>& stack, int count) {
                     if (self) self->RequestMoveMaterial(stack->type(), count, way);
                   });
  splitWidget->node().setIndex(INT_MAX);  // the details may have been created later
  splitWidget->Show(true);
}

// The details are closed before the request, as the amount they show is about to change.
void StorageWindow::RequestMoveMaterial(ItemType type, int count, WAREHOUSE_ACTION_TYPE way) {
  CloseDetailWindow();
  auto request = make<WarehouseMaterial>();
  request->actionType = way;
  request->item_id = type;
  request->count = count;
  openRequest_ = request;
  NetMsgExtension::RequestWithLock(request, *this, [way, count](StorageWindow& self, WarehouseMaterial::Result& reply) {
    // The amount is the one captured when the request was made, while the type comes from the
    // reply.
    StorageRules::moveMaterial(*Session::getTeamInfo(), reply.item_id, count, way);
    self.onMoved();
  });
}

void StorageWindow::onMoved() {
  // The shortcuts are visible beside the window.
  if (auto shortcuts = ShortcutSlotDataMgr::Instance) shortcuts->refreshSlotUI();
  // The shortcuts above are refreshed even if the window is gone, but layers can only be closed
  // while it exists. After an item this closes the details, and after a stack the split widget if
  // it is still open.
  if (!isDestroyed()) CloseSubWindow();
}

// Only single items can be sent: a stack fails the cast and is ignored without a message, while an
// item that can't be wrapped gets one.
void StorageWindow::OnOpenSendItemWidget(const Ref<IBelongItem>& entry) {
  auto item = entry.as<ItemSchema>();
  if (!item || !sendSealedItemWidget) return;
  if (item->noWrapping()) return Toast::ShowMsg(Toast::Key("warehouse.nowrapping"));
  selectedItem_ = item;
  sendSealedItemWidget->Show(true);
}

}  // namespace Kelvo
