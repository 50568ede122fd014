/*
 * Sends purchases to the server, applies the replies and shows them. buy passes a reply to
 * onBuyResult, which counts the purchase against its limit, adds the reward, takes the materials
 * and picks one way to show the result: cards, a package window, event windows or a toast. The
 * caller's handler runs after that, and the confirm window is redrawn last, so it shows the new
 * counts.
 */
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/events/EventWindows.h"
#include "Kelvo/screens/events/StarterPackMainWindow.h"
#include "Kelvo/screens/store/PackageBuyResultWindow.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreResultWindow.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/log/Logger.h"

// Purchases, and how their results are applied and shown.
namespace Kelvo::StoreHelper {

bool buy(const Ref<BuyItem>& request, Callback<const BuyItem::Result&> onReply) {
  // Survives the call, so the next one can tell whether this request still waits for its reply.
  static Ref<BuyItem> last;
  auto client = GameClient::Instance();
  // Refuses only if the previous request is unanswered and input is locked too, as after a quick
  // second click. A pending request without the lock doesn't block a new one.
  if (last && client && client->isWaitingFor(*last) && CustomRaycaster::IsLocked()) return false;
  last = request;
  bool skipResultEff = request->skipResultEff;
  auto onBought = [skipResultEff, onReply](BuyItem::Result& reply) {
    onBuyResult(reply, skipResultEff);
    if (onReply) onReply(reply);
    StoreConfirmWindow::Redraw();
  };
  NetMsgExtension::RequestWithLock(request, Callback<BuyItem::Result&>(onBought));
  return true;
}

static void count(const StoreData& entry, int amount) {
  auto team = Session::getTeamInfo();
  // Limits per account are counted in the session, those per character in the team. Goods with
  // another restriction type aren't counted.
  if (entry.restrictType == StoreRestrictType::Account && Session::instance)
    Session::instance->AddUserPurchase(entry.id, entry.restrictResetType, amount);
  if (entry.restrictType == StoreRestrictType::Character && team)
    team->AddPurchase(entry.id, entry.restrictResetType, amount);
}

void payMaterial(const List<Ref<StorePriceMaterialElem>>& paid) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  for (auto& material : paid) team->inventory->payMaterial(material->itemType, material->reqNum);
}
void payMaterial(const StorePriceInfo& price) { payMaterial(price.GetPaymentMaterials()); }

void onBuyResult(const BuyItem::Result& result, bool skipResultEff) {
  auto entry = Data::row<StoreTable>(result.storeId);
  if (!entry) return Logger::error("invalid_storeid " + result.storeId.str());
  if (result.result != BuyItem::ResultType::Ok) return onError(result.result);
  count(*entry, result.amount);
  // A reward is added here only if mailSentTarget is 0, that is, if it wasn't sent by mail. The
  // materials are paid in either case.
  if (result.mailSentTarget == 0) Session::applyReward(result.reward);
  payMaterial(result.priceMaterials);
  // The cards replace both the message and the sound. If they can't be shown, the code goes on to
  // these two.
  if (entry->resultEff && !skipResultEff)
    if (auto cards = StoreResultWindow::showCards(result.reward, result.mailSentTarget)) return cards->SetRebuy(*entry);
  showResultMsg(result, skipResultEff);
  SoundPlayer::play("store_buy_single");
}

// --- showing the result

// Returns false if the event has no window.
static bool openWindow(EventDataManager& events, const EventDataInfo& event) {
  // Special achievement events fall through to the next test and end up without a window.
  if (event.eventType == EventDataType::Achievement && !event.isSpecialType())
    return bool(WindowManager::open<EventAchievementWindow>());
  if (event.eventType != EventDataType::StarterPack) return false;
  events.checkStarterPackAble();
  StarterPackMainWindow::Open(true);
  return true;
}

static bool showOpenedEvents(const Ref<RewardInfo>& reward) {
  auto events = EventDataManager::Instance;
  bool shown = false;
  // The operator |= evaluates its right side even if shown is already true, so each event found
  // gets its chance to open a window.
  if (events && reward && reward->contentOpen)
    for (auto& record : reward->contentOpen->eventSchemas)
      if (auto event = events->getEventData(record->eventId)) shown |= openWindow(*events, *event);
  return shown;
}

void showResultMsg(const BuyItem::Result& result, bool skipResultEff) {
  auto entry = Data::row<StoreTable>(result.storeId);
  if (!entry) return;
  // If the window can't be opened, the result is still reported by one of the ways below.
  if (entry->showPackageResultEff() && !skipResultEff && result.reward)
    if (auto window = WindowManager::open<PackageBuyResultWindow>()) return window->Set(*result.reward);
  bool isPackage = entry->menu.contains(StoreMenuCategory::Package);
  // The event windows take the place of the toast, and the confirm window closes. If no event has
  // a window, the toast appears as usual.
  if (entry->category == StoreCategory::ContentOpen && isPackage && showOpenedEvents(result.reward))
    return StoreConfirmWindow::CloseWnd();
  Toast::ShowMsg(buildResultMsg(result));
}

Text buildResultMsg(const BuyItem::Result& result) {
  auto text = [](std::string_view key, const FormatArgs& args) {
    return LocalStringMgr::getFormat("toasts", key, args);
  };
  auto& reward = result.reward;
  // Names only the first item, even if there are more. Items take precedence over materials, and
  // materials over points.
  if (reward && !reward->items.isEmpty())
    return text("store.buyitem_success", {ItemDescTool::BuildName(reward->items[0]->itemType(), true)});
  if (reward && !reward->materials.isEmpty()) {
    auto& material = *reward->materials[0];
    return text("store.buymaterial_success", {ItemDescTool::BuildName(material.type(), true), material.num});
  }
  // Mileage isn't mentioned, so a reward of nothing but Mileage leaves this list empty and gets
  // the general message.
  List<Text> points = empty;
  if (reward && reward->points)
    for (auto& point : reward->points->vals)
      if (point->type != RewardType::Mileage) points.add(StoreDescTool::BuildPointText(point->type, point->point));
  if (points.isEmpty()) return LocalStringMgr::getString("toasts", "store.buy_success");
  return text("store.buypoint_success", {join(points, ", ")});
}

}  // namespace Kelvo::StoreHelper
