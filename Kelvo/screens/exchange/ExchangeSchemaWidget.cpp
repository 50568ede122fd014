/*
 * Draws one listing as a row and carries out what its owner can do with it. Cancelling, reclaiming
 * and withdrawing go through ask, which sends the request, lets the matching applyReply handle the
 * result, then takes the listing out of its list and redraws the window. Buying is left to the
 * callback, which receives the listing. DoInvalidate chooses texts and buttons from the listing's
 * kind, time and state, and onFrame redraws the row when the sale time ends.
 */
#include "Kelvo/screens/exchange/ExchangeSchemaWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/exchange/ExchangeHelper.h"
#include "Kelvo/screens/exchange/ExchangeMyStatusWindow.h"
#include "Kelvo/screens/exchange/ExchangeSchemaWidgetList.h"
#include "Kelvo/screens/exchange/ExchangeWindow.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainIconRow.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/text/WithComma.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(ExchangeSchemaWidget)

using SceneHelper::setActive;

// --- ExchangeOwnListing

// Puts the goods back into the bag.
template <class Reply>
static void applyReply(const ExchangeSchema&, Reply& reply) {
  // Serves the replies to cancelling and reclaiming. The material's number is added to what the
  // bag holds, so it must be the amount returned and not the new total.
  auto& bag = *Session::getTeamInfo()->inventory;
  if (reply.item)
    bag.addItem(reply.item);
  else if (reply.material)
    bag.addMaterial(reply.material->type(), reply.material->num);
  Session::fireInventoryModified();
}

// The crystals have already been added.
static void applyReply(const ExchangeSchema& listing, Exchange_Withdraw::Result& reply) {
  // For this reply type the plain function is preferred to the template above. The fee is the
  // difference between price and payout: a price of 1000 and 950 crystals received give a fee of
  // 50.
  MessageWindow::ShowOk("exchange.withdrawresult", {},
                        {ExchangeHelper::nameOf(listing), WithComma::Convert(listing.price),
                         WithComma::Convert(listing.price - reply.crystal), WithComma::Convert(reply.crystal)});
}

// Keeps the listing, since the row may show another one when the reply arrives.
template <class Request>
void ExchangeOwnListing::ask(const Ref<ExchangeSchema>& listing) {
  if (!listing || ContentsLockManager::isLocked(ContentLockType::Exchange)) return;
  auto request = make<Request>();
  request->exchangeUid = listing->Id;
  // The list and the window are looked up when the request is sent, since the row may have moved
  // by the time of the reply. Either can be missing, so both are checked.
  auto onReply = [listing, list = getParent<ExchangeSchemaWidgetList>(), window = getParent<ExchangeWindow>()](
                     ExchangeOwnListing&, typename Request::Result& reply) {
    applyReply(*listing, reply);
    // Removes by listing and not by row, which stays correct if the rows have been filled anew.
    if (list) list->removeSchema(listing);
    if (window) window->Invalidate();
  };
  // After a failure the player's listings are loaded again, as the ones shown may be out of date.
  // The message here is only for failures without a server error.
  NetMsgExtension::RequestWithLock(request, *this, onReply, [](ExchangeOwnListing&, const ReqError& error) {
    if (!error.serverError) Toast::ShowMsg(Toast::Key("exchange.listrefresh"));
    auto window = WindowManager::get<ExchangeWindow>(true);
    if (window && window->myStatus) window->myStatus->RefreshMyStatus();
  });
}

void ExchangeOwnListing::OnWithdraw() { ask<Exchange_Withdraw>(info); }
void ExchangeOwnListing::OnReclaimCanceled() { ask<Exchange_ReclaimCanceled>(info); }

void ExchangeOwnListing::OnCancel() {
  if (!asksBeforeCancel()) return ask<Exchange_Cancel>(info);
  // The question concerns the listing shown when it was opened. Reading info after the answer
  // could cancel a different one if the row has been reused.
  MessageWindow::ask("exchange.confirmtocancel", *this,
                     [listing = info](ExchangeOwnListing& self) { self.ask<Exchange_Cancel>(listing); });
}

// --- ExchangeSchemaWidget

void ExchangeSchemaWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float press = 92, price = 110;
  PlainIconRow row(node, 72, 3);
  icon = row.addIcon(true);
  tmp_name = row.addLine("name", 0, look.normal);
  // Keeps the right side free for price and button: 92 + 110 = 202, plus three gaps. It is set
  // after the name line, so that one is laid out without this margin.
  row.right = press + price + 3 * look.gap;
  tmp_remainTime = row.addLine("until", 1, look.small);
  tmp_owned = row.addLine("owned", 2, look.small);
  for (auto& label : {tmp_remainTime, tmp_owned}) label->colour = look.faint;
  localize(*tmp_owned, "exchange", "owned");
  availableClasses = addPlain<ItemAvailableClassesWidget>(node, "classes");
  availableClasses->available->setSize(look.small);
  availableClasses->available->setWraps(false);
  row.place(availableClasses->node(), 2);
  tmp_price = addText(node, "price", {}, {price, 56}, look.normal);
  tmp_price->side = TextSide::Right;
  tmp_price->colour = look.title;
  pin(tmp_price->node(), {1, 0}, {-press - 2 * look.gap, look.gap});
  addCurrency(*tmp_price, RewardType::Crystal);
  // All three buttons are pinned to the same place, so no two of them should be visible together.
  for (auto& [button, name, caption] : {std::tuple(&Btn_Cancel, "Btn_Cancel", "Reclaim"),
                                        {&Btn_Withdraw, "Btn_Withdraw", "Collect"},
                                        {&Btn_Buy, "Btn_Buy", "Buy"}}) {
    *button = addTextButton(node, name, {}, {press, look.line}, caption);
    pin((*button)->node(), {1, 0}, {-look.gap, look.gap});
  }
}

void ExchangeSchemaWidget::onWake() {
  if (Btn_Cancel) GUIHelper::AddButtonHandler(Btn_Cancel, *this, [](ExchangeSchemaWidget& self) { self.OnCancel(); });
  if (Btn_Withdraw)
    GUIHelper::AddButtonHandler(Btn_Withdraw, *this, [](ExchangeSchemaWidget& self) { self.OnWithdraw(); });
  if (Btn_Buy) GUIHelper::AddButtonHandler(Btn_Buy, *this, &ExchangeSchemaWidget::OnBuy);
}

void ExchangeSchemaWidget::Set(const Ref<ExchangeSchema>& listing) {
  info = listing;
  InvalidateNow();
}

void ExchangeSchemaWidget::OnBuy() {
  if (info && callback) callback(info);
}

void ExchangeSchemaWidget::DoInvalidate() {
  if (!info) return;
  auto type = ItemType(info->itemType);
  bool isItem = info->itemUid != 0;
  if (icon && isItem) icon->Set(info->GetItem(0));
  if (icon && !isItem) icon->Set(info->GetMaterial(0));
  if (tmp_name)
    tmp_name->setText(isItem ? ItemDescTool::BuildName(type) : ItemDescTool::BuildItemNameWithCount(type, info->count));
  if (availableClasses) availableClasses->Show(isItem ? Data::GetItemData(type) : nullptr, false);
  setActive(tmp_owned, !isItem);
  // This is how many the player has in the bag, not how many are on offer.
  if (!isItem) GUIHelper::setParamToLocalString(tmp_owned, {Session::getTeamInfo()->inventory->countMaterial(type)});
  if (tmp_price) tmp_price->setText(ExchangeHelper::priceOf(*info));

  // Also tells onFrame whether to watch the clock. The exact end time already counts as expired,
  // here and there.
  onSale_ = TimeUtil::GetCurrentUSec() < info->saleEndTime;
  setActive(tmp_remainTime, true);
  if (onSale_) {
    UITimeUpdater::SetRemainTime(tmp_remainTime, info->saleEndTime);
  } else {
    // The countdown has to stop first, or it could overwrite the text set next.
    UITimeUpdater::Stop(tmp_remainTime);
    if (tmp_remainTime) tmp_remainTime->setText(LocalStringMgr::getString("exchange", "expired"));
  }

  bool own = ExchangeHelper::isOwn(*info);
  // The two buttons depend on different states, so they do not appear together. Another player's
  // listing shows neither.
  setActive(Btn_Cancel, own && (info->state == ExchangeState::REGISTER || info->state == ExchangeState::CANCEL));
  setActive(Btn_Withdraw, own && info->state == ExchangeState::SOLD_OUT);
}

void ExchangeSchemaWidget::onFrame() {
  // Fires once per expiry: the redraw sets onSale_ to false, so later frames do nothing.
  if (onSale_ && TimeUtil::GetCurrentUSec() >= info->saleEndTime) InvalidateNow();
}

}  // namespace Kelvo
