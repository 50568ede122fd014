/*
 * Sends the item selected in the storage window to another character from the login list, for one
 * wrapping paper. Show() preselects the first character that can receive it and fills the grid,
 * and a tap on a cell picks another one. Both ways go through selectTeam(), which stores the
 * character and the item together in selectedInfo_. SendItem() takes its ids from there, and
 * onSent() updates the local data, reports the result and closes the widget.
 */
#include "Kelvo/screens/items/storage/SendSealedItemWidget.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/LoginStep.h"
#include "Kelvo/login/SelectWindow.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/storage/StorageWindow.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/StorageRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(SendSealedItemWidget)

static List<Ref<SimpleTeamInfo>> characters() {
  // Without a login module or a loaded list the result is empty, so callers need no null check for
  // the list.
  auto list = LoginModule::Instance ? LoginModule::Instance->teamList() : nullptr;
  return list ? list->teamlist : empty;
}

void SendSealedItemWidget::plain(Node& node) {
  node.name = "SendWindow";  // the name gives it the plain look of a window
  Btn_Close = addPlain<Button>(node, "close");
  PlainParts::addItemHeader(node, icon, tmp_name);
  grid = addPlain<SmartGrid>(node, "characters");
  Btn_Send = addPlain<Button>(node, "Btn_SendIt");
  paper = PlainParts::addPriceTo(*Btn_Send);
  skipPlainFields(node, {"Btn_Cancel"});
}

void SendSealedItemWidget::onWake() {
  Layer::add(node(), *this, &SendSealedItemWidget::Close);
  // The plain layout has no Btn_Cancel, so a button may be missing here.
  for (auto& button : {Btn_Close, Btn_Cancel})
    if (button) GUIHelper::AddButtonHandler(button, *this, [](SendSealedItemWidget& self) { self.Close(); });
  GUIHelper::AddButtonHandler(Btn_Send, *this, &SendSealedItemWidget::SendItem);
}

// --- selecting the receiver

bool SendSealedItemWidget::canReceive(const SimpleTeamInfo& character) {
  // The character being played can't receive its own item. If the rule demands level 30, a
  // character of level 29 is refused and one of level 30 accepted. Without a rule the level
  // doesn't matter.
  auto rules = Data::row<ContentsUnlockTable>(ContentType::Warehouse);
  return character.teamId != Session::teamId() &&
         (!rules || character.level >= rules->getParamInt(UnlockParamType::Level));
}

void SendSealedItemWidget::Show(bool show) {
  if (show) {
    if (auto window = getParent<StorageWindow>()) window->CloseDetailWindow();
    // If nobody can receive the item, the id becomes 0, which SendItem() refuses.
    selectTeam(characters().getIf([](auto& character) { return canReceive(*character); }));
    if (grid) {
      constexpr int lineLength = 5;
      // Rounds up to whole lines: 7 characters give (7 + 4) / 5 * 5 = 10 cells. itemEmptyCount
      // sets a lower bound, so the grid keeps its size with few characters.
      auto count = [](SendSealedItemWidget& self) {
        int count = std::max(characters().size(), self.itemEmptyCount);
        return (count + lineLength - 1) / lineLength * lineLength;
      };
      grid->show<SelectChrSlot>(*this, count, &SendSealedItemWidget::fillCell);
      grid->setPos(0);
    }
  }
  WidgetBase::Show(show);
}

void SendSealedItemWidget::fillCell(int idx, SelectChrSlot& slot) {
  // The index can lie beyond the last character because of the rounding. Cells without a possible
  // receiver are hidden but keep their place, so idx stays the index in characters().
  auto character = characters().get(idx);
  bool isOffered = character && canReceive(*character);
  slot.node().setActive(isOffered);
  // A cell is filled again on each refresh. Without clearing, handlers would pile up, and a cell
  // no longer offered would keep its old one.
  slot.OnClicked.clear();
  slot.Set(isOffered ? idx : 0, isOffered ? character : nullptr,
           isOffered && character->teamId == selectedInfo_.charId);
  if (!isOffered) return;
  slot.OnClicked.add(*this, [](SendSealedItemWidget& self, SelectChrSlot& slot) {
    self.selectTeam(slot.teamInfo);
    self.Invalidate();
  });
}

void SendSealedItemWidget::selectTeam(const Ref<SimpleTeamInfo>& character) {
  auto window = getParent<StorageWindow>();
  auto item = window ? window->SelectedItem() : nullptr;
  // Without a selected item the previous pair stays as it is. An id of 0 stands for no receiver.
  if (item) Set(character ? character->teamId : 0, item->Id);
}

void SendSealedItemWidget::Set(uint64_t charId, uint64_t itemId) { selectedInfo_ = {charId, itemId}; }

void SendSealedItemWidget::DoInvalidate() {
  // Fills the cells again, so that the mark moves to the character just selected. Before the first
  // Show() the grid may have no data to refresh.
  if (grid && grid->HasData()) grid->Refresh(true);
  auto window = getParent<StorageWindow>();
  auto item = window ? window->SelectedItem() : nullptr;
  if (icon) icon->Set(item);
  if (tmp_name) tmp_name->setText(item ? ItemDescTool::BuildNameWithStrengthen(*item) : Text(""));
  // The price of 1 must agree with the check in SendItem() and the payment in onSent().
  if (paper) paper->SetHas(StorageRules::wrappingPaper, 1);
}

bool SendSealedItemWidget::Close() {
  bool isClosed = WidgetBase::Close();
  // Refreshes the other windows, but only if the widget has really closed.
  if (isClosed) WindowManager::Invalidate();
  return isClosed;
}

// --- sending

void SendSealedItemWidget::SendItem() {
  Logger::log("SendItem");
  // Comes before the ids are checked, so a player without paper gets a message even if no receiver
  // is selected.
  if (Session::getTeamInfo()->getWrappingPaperPoint() < 1)
    return Toast::ShowMsg(Toast::Key("warehouse.insufficientwrappingpoint"));
  auto [charId, itemId] = selectedInfo_;
  if (!charId || !itemId) return Logger::log(format("cant send item, characterID:{0}, itemID:{1}", charId, itemId));
  // A second tap while the reply is pending must not send the item again.
  if (openRequest_) return;
  auto request = make<WarehouseSendItem>();
  request->charNid = charId;
  request->itemId = itemId;
  openRequest_ = request;
  // The item id is captured, because selectedInfo_ may name another item by the time the reply
  // arrives.
  NetMsgExtension::RequestWithLock(request, *this,
                                   [itemId](SendSealedItemWidget& self, WarehouseSendItem::Result& reply) {
                                     self.onSent(itemId, reply.resultState);
                                   });
  Logger::log(format("Request send Item, charNid:{0}, itemid:{1}", charId, itemId));
}

void SendSealedItemWidget::onSent(uint64_t itemId, WarehouseSendItem::eResultState result) {
  using enum WarehouseSendItem::eResultState;
  Logger::log("WarehouseSendItem.Result resultState - " + toText(result));
  // Only Ok changes the local data: the item leaves the storage and one paper is paid. After any
  // other result both stay, but the widget closes all the same.
  if (result == Ok) {
    auto& team = *Session::getTeamInfo();
    team.warehouse->removeItem(itemId);
    team.inventory->payMaterial(StorageRules::wrappingPaper, 1);
    StorageWindow::CloseItemDetailWnd();
    InfoBar::Refresh();  // shows the number of wrapping papers
  }
  Toast::ShowMsg(Toast::Key(result == Ok     ? "warehouse.successsenditem"
                            : result == Full ? "warehouse.otherfull"
                                             : "warehouse.failedsenditem"));
  // The widget may be gone when the reply arrives. The steps above don't depend on it, so they
  // come before this check.
  if (!isDestroyed()) Close();
}

}  // namespace Kelvo
