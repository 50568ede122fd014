/*
 * Runs a visit to a timed shop that the server keeps track of. Set asks to enter, and only the
 * reply in onEntered stores the shop, takes over its goods and opens the window; Close asks to
 * leave and closes once that is answered. A non-empty shopID_ means that the player is inside, and
 * most steps depend on it. Replacing goods and buying both pass through prepareRequest, so only
 * one costly request is pending at a time. Their replies update shopItems_ and invalidate the
 * window, which redraws the grid and an open detail window.
 */
#include "Kelvo/screens/shops/EventShopWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(EventShopDetailWindow, EventShopWindow)

static constexpr auto texts = "eventshop";

void EventShopWindow::plain(Node& node) {
  using namespace PlainParts;
  auto& points = node.add<OpenInfoBar>();
  points.coin = points.cash = true;
  grid = addPlainGrid(node, "goods", {400, 100});
  grid->setEmptyText("store", "soldout");
  auto& cell = addPlain<StoreListItem>(grid->node(), "Goods");
  auto& left = addText(cell.node(), "left", {}, {}, look.small);
  left.side = TextSide::Right;
  localize(left, texts, "left");
  stretch(left.node(), {0.5f, 0.66f}, {1, 1}, {}, {look.gap, 0});
  // DoInvalidate writes the remaining stock or the sold-out text into this label, and skips cells
  // that lack it.
  cell.tmp_extraDesc = left;
  cell.node().setActive(false);
  // The inactive cell is only the pattern for the grid's entries.
  grid->cell = cell.node();

  dialog = addPlainGreeting(node);
  auto& remains = addText(dialog->node(), "remains", {}, {}, look.small);
  remains.side = TextSide::Right;
  localize(remains, texts, "remains");
  stretch(remains.node(), {0.5f, 0.66f}, {1, 1}, {}, {look.gap, 0});
  dialog->tmp_text_extra = remains;
  detailWnd = addPlain<EventShopDetailWindow>(node, "detail");
  detailWnd->node().setActive(false);
  auto& refresh = addPlain<Button>(node, "Btn_OtherGoods");
  m_btnRefresh = refresh;
  m_priceIcon = addPicture(refresh.node(), "icon", {}, {28, 28}, {0, 0, 0, 0});
  pin(m_priceIcon->node(), {0, 0.5f}, {look.gap, 0});
  m_priceText = addText(refresh.node(), "cost", {}, {60, look.line}, look.normal);
  m_priceText->side = TextSide::Right;
  pin(m_priceText->node(), {1, 0.5f}, {-look.gap, 0});
  skipPlainFields(node, {"btnClose"});
}

void EventShopWindow::onWake() {
  ShopWindow::onWake();
  GUIHelper::AddButtonHandler(m_btnRefresh, *this, &EventShopWindow::OnRefresh);
  // While the reply to entering is awaited, shopID_ is empty, so the missing goods don't count as
  // sold out yet.
  if (grid) grid->SetEmptyChecker([this] { return !shopID_.isEmpty() && shopItems_.isEmpty(); });
}

// --- opening and closing

void EventShopWindow::Set(const Text& npcid) {
  Prepare();
  leaving_ = false;
  // Forgets the previous shop before asking for the next one. Until the server confirms, Close
  // finds an empty ID and closes at once, without a request to leave.
  shopID_ = nullptr;
  shopItems_ = empty;
  auto seller = dynamic_cast<EventShopProxy*>(FindSeller(npcid).get());
  if (!seller) return Toast::ShowMsg(Toast::Key("eventshop.enter_failure"));
  // Registered before the request is sent, so that OnMsg can hear of the shop's end from the
  // start; closeNow removes it.
  if (auto client = GameClient::Instance()) client->addReceiveFilter(*this);
  auto request = make<EventShop_Enter>();
  request->shopType = seller->eshop()->Type();
  request->shopID = npcid;
  NetMsgExtension::RequestWithLock(request, *this, &EventShopWindow::onEntered);
}

// Takes the shop as arguments because onEntered may have to leave one that was never stored in the
// window.
static Ref<EventShop_Leave> leaving(EventShopDefinition::ShopType type, const Text& id) {
  auto request = make<EventShop_Leave>();
  request->shopType = type;
  request->shopID = id;
  return request;
}

void EventShopWindow::onEntered(EventShop_Enter::ResultEx& reply) {
  if (!reply.success) return Toast::ShowMsg(Toast::Key("eventshop.enter_failure"));
  // The player may have closed the window while waiting. The server has let them in by now, so
  // they have to leave again, and nothing is stored or opened.
  if (isDestroyed() || !isActive()) return NetMsgExtension::Request(leaving(reply.shopType, reply.shopID));
  shopType_ = reply.shopType;
  shopID_ = reply.shopID;
  take(reply);
  Open(shopID_);
}

bool EventShopWindow::Close() {
  // Outside a shop, or without a client, there is nobody to inform, so the window closes
  // immediately.
  if (shopID_.isEmpty() || !GameClient::Instance()) {
    closeNow();
    return true;
  }
  // A second call while the answer is pending sends nothing more.
  if (std::exchange(leaving_, true)) return true;
  auto left = [](EventShopWindow& self) {
    // Runs after a reply and after an error alike, so a failed request can't keep the window open.
    // If leaving_ is false by then, closeNow or a new Set came first, and a late answer must not
    // close the newly entered shop.
    if (!self.isDestroyed() && self.leaving_) self.closeNow();
  };
  NetMsgExtension::RequestWithLock(
      leaving(shopType_, shopID_), *this, [left](EventShopWindow& self, EventShop_Leave::Result&) { left(self); },
      [left](EventShopWindow& self, const ReqError&) { left(self); });
  return true;
}

void EventShopWindow::closeNow() {
  leaving_ = false;
  shopID_ = nullptr;
  if (auto client = GameClient::Instance()) client->removeReceiveFilter(*this);
  // Calls the base class explicitly, since this class's Close would start over with the question
  // of leaving.
  ShopWindow::Close();
}

// When the shop ends, the server makes all players leave it.
void EventShopWindow::OnMsg(const Ref<NetMsgResult>& message) {
  auto left = message.as<EventShop_Leave::Result>();
  // A negative reqPacketIdx marks a message that answers no request. Replies to the window's own
  // request are left to the handlers in Close.
  if (left && left->reqPacketIdx < 0 && left->shopID == shopID_) closeNow();
}

void EventShopWindow::onFrame() {
  // While the player is leaving, the base class gets no frames, but the countdown goes on.
  if (!leaving_) ShopWindow::onFrame();
  UpdateTimeText();
}

void EventShopWindow::UpdateTimeText() {
  if (shopID_.isEmpty() || !dialog) return;
  int64_t left = std::max<int64_t>(0, endTime_ - TimeUtil::GetCurrentUSec());
  // Sets the text only when the number of seconds has changed, not in each frame.
  if (std::exchange(timeLeft_, left) == left) return;
  constexpr int minute = 60, hour = 60 * minute;
  // For example, 3725 seconds give 1 hour, 2 minutes and 5 seconds.
  GUIHelper::setFormat(dialog->tmp_text_extra, {left / hour % 24, left / minute % 60, left % minute});
}

// --- goods

void EventShopWindow::take(const EventShop_GetStatus::Result& result) {
  endTime_ = result.startTime + result.timeLeft;
  // The remaining time is never below 0, so -1 makes the next UpdateTimeText write the text in any
  // case.
  timeLeft_ = -1;
  shopItems_ = result.shopItems;
  ItemIconWidget::SetPoint(RewardType::Crystal, m_priceIcon);
  bool canRefresh = result.refreshCount < EventShopDefinition::REFRESH_COUNT_MAX;
  // Once the maximum number of refreshes is reached, the cost shows as 0 and the button is
  // disabled; 0 doesn't mean a free refresh then.
  refreshCost_ = canRefresh ? EventShopDefinition::GetCalcRefreshCrystalCost(result.refreshCount) : 0;
  GUIHelper::setInt(m_priceText, refreshCost_);
  GUIHelper::SetInteractable(m_btnRefresh, canRefresh, Toast::Key("eventshop.refresh_failed"));
  Invalidate();
}

bool EventShopWindow::beginRequest(const Ref<NetMsgBase>& request) {
  // Nothing in this class resets openRequest_; OpenRequest itself decides when the request counts
  // as answered.
  if (openRequest_) return false;
  openRequest_ = request;
  return true;
}

void EventShopWindow::OnRefresh() {
  if (!Session::getTeamInfo()->hasPoint(RewardType::Crystal, refreshCost_)) return void(GoToShop::Crystal());
  auto request = make<EventShop_RefreshItemList>();
  // The ID is tested first, so that a call outside a shop doesn't occupy openRequest_.
  if (shopID_.isEmpty() || !prepareRequest(request)) return;
  auto onReply = [](EventShopWindow& self, EventShop_RefreshItemList::ResultEx& reply) -> Ref<AsyncOp> {
    // The player may have left or entered another shop meanwhile; these goods must not replace
    // those of the current one.
    if (self.isDestroyed() || self.shopID_ != reply.shopID) return nullptr;
    if (reply.success) {
      // A successful reply carries a full status, so goods, time and the cost of the next refresh
      // change together.
      self.take(reply);
      return self.start(NetMsgExtension::waitForDoubleTap());  // the free refresh is followed by a paid one
    }
    Toast::ShowMsg(Toast::Key("eventshop.refresh_failure"));
    return nullptr;
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply);
}

// An item that the shop doesn't have counts as 0, the same as a sold-out one.
int EventShopWindow::GetBuyableCount(const Text& storeId) const {
  auto* item = shopItems_.find([&](auto& one) { return one->storeId == storeId; });
  return item ? (*item)->buyableCount : 0;
}

void EventShopWindow::SetBuyableCount(const Text& storeId, int count, bool invalidate) {
  if (auto* item = shopItems_.find([&](auto& one) { return one->storeId == storeId; })) (*item)->buyableCount = count;
  if (invalidate) Invalidate();
}

void EventShopWindow::DoInvalidate() {
  ShopWindow::DoInvalidate();
  if (!Seller() || !grid) return;
  Goods goods = empty;
  auto locks = StoreLockManager::Instance;
  // Keeps the server's order, but drops items that have no row in the store table or are locked.
  // Without a lock manager, nothing counts as locked.
  for (auto& item : shopItems_)
    if (auto row = Data::row<StoreTable>(item->storeId); row && !(locks && locks->isLock(row->id))) goods.add(row);
  grid->show<StoreListItem>(*this, goods, [](EventShopWindow& self, auto& entry, StoreListItem& cell) {
    if (!cell.tmp_extraDesc) return;
    int left = self.GetBuyableCount(entry->id);
    cell.Set(entry, entry == self.selected());
    // Cleared before the stock is tested, so that a cell whose item has sold out can't keep a
    // callback from an earlier refresh.
    cell.callback = {};
    if (left < 1) {
      cell.tmp_extraDesc->setText(LocalStringMgr::getString(texts, "sold_out"));
      return GUIHelper::SetInteractable(Live<Node>(cell.node()), false, Toast::Key("eventshop.sold_out_message"));
    }
    GUIHelper::setFormat(cell.tmp_extraDesc, {left});
    cell.callback = whileAlive(self, [](EventShopWindow& self, Ptr<const StoreData> picked) {
      if (!self.detailWnd) return;
      self.detailWnd->Set(self, picked);
      self.detailWnd->Show(true);
      self.select(picked);
    });
  });
  // Its amount depends on the stock, which may have changed with the goods.
  if (detailWnd && detailWnd->isActive()) detailWnd->Invalidate();
}

ShopDetailWindow::Buyable EventShopDetailWindow::buyableCount(const StoreData& data) const {
  using enum BuyItem::ResultType;
  auto buyable = ShopDetailWindow::buyableCount(data);
  if (buyable.result != Ok) return buyable;
  // The amount is the smallest of three numbers: if the base class allows 10, restrictLimit is 5
  // and the shop has 2 left, it is 2. Without a shop, only the first two count.
  int64_t maxCount = data.restrictLimit;
  if (auto shop = this->shop())
    maxCount = std::min<int64_t>(maxCount, static_cast<EventShopWindow&>(*shop).GetBuyableCount(data.id));
  return {data.restrictLimit < 1 ? Restricted : Ok, std::min(buyable.available, maxCount)};
}

void EventShopDetailWindow::OnBuy() {
  if (amount() <= 0 || !shop()) return;
  // The cast relies on this detail window being used by an EventShopWindow only, which passes
  // itself to Set.
  auto& window = static_cast<EventShopWindow&>(*shop());
  auto request = make<EventShop_BuyItem>();
  // Also fills in the shop's type and ID. While an earlier costly request is open, the purchase
  // stops here.
  if (!window.prepareRequest(request)) return;
  request->storeId = entry()->id;
  // Sends the stock known to this client; the count in the reply replaces it afterwards.
  request->selectableCount = window.GetBuyableCount(entry()->id);
  request->amount = toInt(amount());
  Invalidate();
  NetMsgExtension::RequestWithLock(request, *this, [](EventShopDetailWindow& self, EventShop_BuyItem::ResultEx& reply) {
    if (reply.result != BuyItem::ResultType::Ok) return StoreHelper::onError(reply.result);
    // The reward and the payment belong to the session, so they are booked before the test for a
    // destroyed window. Returning earlier would leave the player's data outdated after a
    // successful purchase.
    if (reply.mailSentTarget == 0) Session::applyReward(reply.reward);
    StoreHelper::payMaterial(reply.priceMaterials);
    Toast::ShowMsg(Toast::Key("store.buy_success"));
    if (self.isDestroyed()) return;
    if (auto shop = self.shop())
      static_cast<EventShopWindow&>(*shop).SetBuyableCount(reply.storeId, reply.selectableCount, true);
    self.Close();
  });
}

// --- GlobalNetReceiver

void EventShopWindow::GlobalNetReceiver::init() {
  // Being static, the receiver is created once and outlives every window; repeated calls pass the
  // same object.
  static GlobalNetReceiver receiver;
  if (auto client = GameClient::Instance()) client->addReceiveFilter(receiver);
}

void EventShopWindow::GlobalNetReceiver::OnMsg(const Ref<NetMsgResult>& message) {
  auto created = message.as<EventShop_Create>();
  // Only shops of this type are announced when they appear, whereas the end is reported for every
  // type.
  if (created && created->shopType == EventShopDefinition::ShopType::ManagerProduct)
    SplashMessage::ShowMsg(Toast::Key("eventshop.create"));
  if (message.as<EventShop_Destroy>()) Toast::ShowMsg(Toast::Key("eventshop.destroy"));
}

}  // namespace Kelvo
