/*
 * Strengthens a set of items in rounds and shows the state of each item after the latest reply.
 * ShowWnd stores the items, the stone and the final level before the window opens, and a click on
 * Btn_Confirm then sends one request for the level and ids that rounds_ names. The reply is
 * applied to the player's data first and then to rounds_, from which the grid and the labels are
 * drawn again. openRequest_ keeps a second click from sending another request in the meantime, and
 * failed_ lets the player leave after an error.
 */
#include "Kelvo/screens/enhancement/strengthening/ItemMultiStrengthenResultWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemMultiStrengthenResultListItem, ItemMultiStrengthenResultWindow)

using SceneHelper::setActive;
using EResult = StrengthenItem::EResult;

// --- ItemMultiStrengthenResultListItem

void ItemMultiStrengthenResultListItem::plain(Node& node) {
  PlainParts::setFixedLayout(node, Vector2::one * 96);
  icon = addPlain<ItemIconWidget>(node, "icon");
  Rect::of(icon->node()).fill();
  auto mark = [&](const char* name, const Colour& colour) -> Live<Node> {
    auto& frame = PlainParts::addPlate(node, name, colour, look.round);
    frame.node().setActive(false);
    return frame.node();
  };
  successEff = mark("success", {0.25f, 0.8f, 0.35f, 0.3f});
  LevelEffects::addSparks(*successEff, look.title);
  destroyEff = mark("destroyed", {0.8f, 0.1f, 0.1f, 0.5f});
}

void ItemMultiStrengthenResultListItem::Set(const Strengthening::Rounds::Elem& elem) {
  // A Hide started by an earlier call may still be waiting and would otherwise hide the icon of
  // the element set now.
  stop(hiding_);
  float left = elem.isDestroyed() ? float(elem.lastRoundTime + hideIconDelay - frameTime.sinceStart) : 0;
  setActive(icon, !elem.isDestroyed() || left > 0);
  if (icon) icon->Set(elem.item);
  if (left > 0) hiding_ = start(Hide(left));
  for (auto& effect : {successEff, destroyEff}) setActive(effect, false);
  setActive(successEff, elem.result == EResult::Success);
  setActive(destroyEff, elem.isDestroyed());
}

Routine ItemMultiStrengthenResultListItem::Hide(float delay) {
  co_await realSeconds(delay);
  setActive(icon, false);
}

// --- ItemMultiStrengthenResultWindow

void ItemMultiStrengthenResultWindow::plain(Node& node) {
  status = PlainParts::addLocalizedText(node, "itemstrengthen", "next");
  complete = PlainParts::addLocalizedText(node, "itemstrengthen", "complete").node();
  // The cell size equals the fixed layout of ItemMultiStrengthenResultListItem, so change both
  // together.
  grid = addPlainGrid(node, "items", Vector2::one * 96);
  stoneIcon = addPlain<ItemIconWidget>(node, "stone");
  stoneRemainCount = addPlain<Label>(node, "Stones");
  stoneRemainCount->side = TextSide::Right;
  Btn_Confirm = addPlain<Button>(node, "Btn_Strengthen");
  Btn_Close = addPlain<Button>(node, "Btn_Done");
}

void ItemMultiStrengthenResultWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &ItemMultiStrengthenResultWindow::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](ItemMultiStrengthenResultWindow& self) { self.Close(); });
}

void ItemMultiStrengthenResultWindow::ShowWnd(const List<Ref<ItemSchema>>& items, Ptr<const ItemData> selectedStone,
                                              int targetStrengthen) {
  auto window = WindowManager::get<ItemMultiStrengthenResultWindow>(true);
  if (!window) return;
  window->Set(items, selectedStone, targetStrengthen);
  WindowManager::open<ItemMultiStrengthenResultWindow>();
}

// The same window object can be filled again, so the open request and the failure of an earlier
// run are cleared along with the data.
void ItemMultiStrengthenResultWindow::Set(const List<Ref<ItemSchema>>& items, Ptr<const ItemData> selectedStone,
                                          int targetStrengthen) {
  rounds_ = Strengthening::Rounds(items);
  selectedStone_ = selectedStone;
  targetStrengthen_ = targetStrengthen;
  openRequest_ = nullptr;
  failed_ = false;
  showElems();
}

void ItemMultiStrengthenResultWindow::showElems() {
  if (grid) grid->show<ItemMultiStrengthenResultListItem>(rounds_.elems());
}

void ItemMultiStrengthenResultWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // The stone is missing until Set has run, and the lines below read its id.
  if (!selectedStone_) return;
  if (stoneIcon) stoneIcon->Set(selectedStone_->id, false);
  GUIHelper::setLong(stoneRemainCount, Session::getTeamInfo()->inventory->countMaterial(selectedStone_->id));
  // With a final level of 5, the round for level 5 is still due while rounds_ names 5. The work is
  // finished once it names 6.
  bool finished = isFinished();
  setActive(complete, finished);
  // Between rounds there is no close button. After a failed request both buttons are shown, so the
  // player can try again or leave.
  setActive(Btn_Close, finished || failed_);
  setActive(status, !finished);
  setActive(Btn_Confirm, !finished);
  GUIHelper::SetInteractable(Btn_Confirm, !openRequest_);
  GUIHelper::setParamToLocalString(status, {rounds_.GetCurTargetStrengthen()});
}

void ItemMultiStrengthenResultWindow::OnConfirm() {
  if (isFinished())
    Close();
  else if (!openRequest_)
    SendRequest();
}

void ItemMultiStrengthenResultWindow::SendRequest() {
  auto request = make<StrengthenItemMulti>();
  request->targetStrengthen = rounds_.GetCurTargetStrengthen();
  // The ids depend on the level of this round, so the level has to be set first.
  request->itemIds = rounds_.GetIds(request->targetStrengthen);
  request->stone = selectedStone_->id;
  openRequest_ = request;
  Invalidate();
  auto onDone = [request](ItemMultiStrengthenResultWindow& self, StrengthenItemMulti::Result& reply) {
    self.onReply(*request, reply);
  };
  // An error leaves rounds_ as it was, so the next click asks for the same level and items again.
  NetMsgExtension::RequestWithLock(request, *this, onDone, [](ItemMultiStrengthenResultWindow& self, const ReqError&) {
    self.failed_ = true;
    self.Invalidate();
  });
}

void ItemMultiStrengthenResultWindow::onReply(const StrengthenItemMulti& request,
                                              const StrengthenItemMulti::Result& reply) {
  // Comes before the check for an active window, because the attempts have been made and the
  // stones spent even if the window was closed in the meantime.
  Strengthening::applyReply(request, reply);
  if (!isActive()) return;
  failed_ = false;
  rounds_.update(reply);
  showElems();
  Invalidate();
}

}  // namespace Kelvo
