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

// --- what its seller does

// The goods come back into the bag.
template <class Reply>
static void take(const ExchangeSchema&, Reply& reply) {
  auto& bag = *Session::getTeamInfo()->inventory;
  if (reply.item)
    bag.addItem(reply.item);
  else if (reply.material)
    bag.addMaterial(reply.material->type(), reply.material->num);
  Session::fireInventoryModified();
}

// The crystals are there already.
static void take(const ExchangeSchema& listing, Exchange_Withdraw::Result& reply) {
  MessageWindow::ShowOk("exchange.withdrawresult", {},
                        {ExchangeHelper::nameOf(listing), WithComma::Convert(listing.price),
                         WithComma::Convert(listing.price - reply.crystal), WithComma::Convert(reply.crystal)});
}

// By the time of the reply the row may show another one.
template <class Request>
void ExchangeOwnListing::ask(const Ref<ExchangeSchema>& listing) {
  if (!listing || ContentsLockManager::isClosed(ContentLockType::Exchange)) return;
  auto request = make<Request>();
  request->exchangeUid = listing->Id;
  auto onReply = [listing, list = getParent<ExchangeSchemaWidgetList>(), window = getParent<ExchangeWindow>()](
                     ExchangeOwnListing&, typename Request::Result& reply) {
    take(*listing, reply);
    if (list) list->removeSchema(listing);
    if (window) window->Invalidate();
  };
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
  auto answered = [self = Live(*this), listing = info](MessageWindowResultType answer) {
    if (self && answer == MessageWindowResultType::Yes) self->ask<Exchange_Cancel>(listing);
  };
  MessageWindow::ShowYesNo("exchange.confirmtocancel", answered);
}

// --- the row

void ExchangeSchemaWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float icon = 84, line = icon / 3, press = 92, price = 90;
  auto& row = *node.get<ExchangeSchemaWidget>();
  standFree(node, {look.column, icon + 2 * look.gap});
  auto& back = *node.get<Image>();
  back.bare = look.row;
  back.round = look.round;
  row.icon = addPlain<ItemIconWidget>(node, "icon");
  Rect::of(row.icon->node()).setSize({icon, icon});
  pin(row.icon->node(), {0, 0.5f}, {look.gap, 0});
  auto place = [&](Node& part, int first, int lines, float right) {
    stretch(part, {0, 1}, {1, 1}, {icon + 2 * look.gap, 0}, {right, 0});
    Rect::of(part).setSize(Axis::Vertical, float(lines) * line);
    Rect::of(part).setAnchoredPos(
        {Rect::of(part).anchoredPos().x, -look.gap - (float(first) + float(lines) / 2) * line});
  };
  auto addLine = [&](const char* name, int first, float right, float letters, const Colour& colour) -> Label& {
    auto& label = addText(node, name, {}, {}, letters);
    label.side = TextSide::Left;
    label.colour = colour;
    place(label.node(), first, 1, right);
    return label;
  };
  constexpr float beside = press + price + 3 * look.gap;
  row.tmp_name = addLine("name", 0, look.gap, look.normal, look.text);
  keepWhole(*row.tmp_name);
  row.tmp_remainTime = addLine("until", 1, beside, look.small, look.faint);
  row.tmp_owned = addLine("owned", 2, beside, look.small, look.faint);
  localize(*row.tmp_owned, "exchange", "owned");
  row.availableClasses = addPlain<ItemAvailableClassesWidget>(node, "classes");
  row.availableClasses->available->setSize(look.small);
  row.availableClasses->available->setWraps(false);
  place(row.availableClasses->node(), 2, 1, beside);
  row.tmp_price = addText(node, "price", {}, {price, 2 * line}, look.normal);
  row.tmp_price->side = TextSide::Right;
  row.tmp_price->colour = look.title;
  pin(row.tmp_price->node(), {1, 0}, {-press - 2 * look.gap, look.gap});
  for (auto& [button, name, caption] : {std::tuple(&row.Btn_Cancel, "Btn_Cancel", "Cancel"),
                                        {&row.Btn_Withdraw, "Btn_Withdraw", "Collect"},
                                        {&row.Btn_Buy, "Btn_Buy", "Buy"}}) {
    *button = addPress(node, name, {}, {press, look.line}, caption);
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
  if (!isItem) GUIHelper::setParamToLocalString(tmp_owned, {Session::getTeamInfo()->inventory->countMaterial(type)});
  if (tmp_price) tmp_price->setText(ExchangeHelper::priceOf(*info));

  onSale_ = TimeUtil::GetCurrentUSec() < info->saleEndTime;
  setActive(tmp_remainTime, true);
  if (onSale_) {
    UITimeUpdater::SetRemainTime(tmp_remainTime, info->saleEndTime);
  } else {
    UITimeUpdater::Stop(tmp_remainTime);
    if (tmp_remainTime) tmp_remainTime->setText(LocalStringMgr::getString("exchange", "expired"));
  }

  bool own = ExchangeHelper::isOwn(*info);
  setActive(Btn_Cancel, own && (info->state == ExchangeState::REGISTER || info->state == ExchangeState::CANCEL));
  setActive(Btn_Withdraw, own && info->state == ExchangeState::SOLD_OUT);
}

void ExchangeSchemaWidget::onFrame() {
  if (onSale_ && TimeUtil::GetCurrentUSec() >= info->saleEndTime) InvalidateNow();
}

}  // namespace Kelvo
