/*
 * The selling page of the exchange: the player's own listings next to the bag from which new ones
 * are offered. Show() makes this window the bag's filter and receiver, so that a choice in the bag
 * opens registerWidget. A new offer or a notice from the server fetches the listings again, after
 * which refreshFinished() updates the collect button. Collecting everything is a routine that
 * sends one withdrawal at a time and shares its counts with the reply handlers through a
 * Collecting object.
 */
#include "Kelvo/screens/exchange/ExchangeMyStatusWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/exchange/ExchangeHelper.h"
#include "Kelvo/screens/exchange/ExchangeRegisterWidget.h"
#include "Kelvo/screens/exchange/ExchangeSchemaWidgetList.h"
#include "Kelvo/screens/exchange/ExchangeWindow.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/ExchangeRules.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExchangeMyStatusWindow)

using SceneHelper::setActive;

// Puts the two parts side by side if there is room for two columns, otherwise one above the other.
// The axis they share is split, and on the other axis both get the full length. With a gap of 10
// and a height of 510, the narrow layout gives the first part (510 - 10) * 0.36 = 180, and the
// second starts at 190 with the remaining 320.
void ExchangeMyStatusWindow::Halves::place(Axis axis) {
  auto size = Rect::of(node()).size();
  bool isWide = size.x >= 2 * look.column;
  // Relies on the order in which plain() adds them: the list first, then the bag.
  auto parts = node().children();
  bool isShared = isWide == (axis == Axis::Horizontal);
  float whole = along(axis, size), first = (whole - look.gap) * (isWide ? 0.5f : 0.36f);
  Rect::of(*parts[0]).put(axis, 0, isShared ? first : whole);
  Rect::of(*parts[1]).put(axis, isShared ? first + look.gap : 0, isShared ? whole - look.gap - first : whole);
}

void ExchangeMyStatusWindow::plain(Node& node) {
  using namespace PlainParts;
  node.name = "sales";
  auto& earned = addPart(node, "earned", {}, {look.column, look.line});
  earned.add<FitContent>();
  auto addSide = [&](const char* name, TextSide side) -> Label& {
    auto& label = addText(earned, name, look.normal, side);
    label.rect().fill({look.gap, 0});
    return label;
  };
  localize(addSide("caption", TextSide::Left), "exchange", "earned");
  accumEarned = addSide("crystals", TextSide::Right);
  addCurrency(*accumEarned, RewardType::Crystal);
  textWithdrawAll = addPlain<Label>(node, "progress");
  objWithdrawAll = textWithdrawAll->node();
  objWithdrawAll->setActive(false);
  auto& halves = addFlexibleArea(node, "halves", 240);
  halves.add<Halves>();
  list = addScreen<ExchangeSchemaWidgetList_MyStatus>(halves, "list");
  itemSelect = addScreen<ItemSelectWidget>(halves, "bag");
  destroyNow(itemSelect->splitWidget->node());  // registerWidget asks for the number together with the price
  Btn_WithdrawAll = addPlain<Button>(node, "Btn_CollectAll");
  registerWidget = addPlain<ExchangeRegisterWidget>(node, "register");
  registerWidget->node().setActive(false);
}

// The widgets that ask for a number are moved to the window, since they need all of its space.
void ExchangeMyStatusWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_WithdrawAll, *this, &ExchangeMyStatusWindow::OnWithdrawAll);
  auto window = getParent<ExchangeWindow>();
  if (!window) return;
  // The plain template has destroyed this widget, hence the check.
  if (itemSelect && itemSelect->splitWidget) itemSelect->splitWidget->node().setParent(&window->node(), false);
  if (registerWidget) registerWidget->node().setParent(&window->node(), false);
}

bool ExchangeMyStatusWindow::closeLayer() {
  // The comma operator closes the layer and yields true. At most one layer is closed per call, the
  // sale before the split, so that each press of a close button goes back one step.
  auto close = [](auto& layer) { return layer && layer->isActiveAndEnabled() && (layer->Close(), true); };
  return close(registerWidget) || (itemSelect && close(itemSelect->splitWidget));
}

void ExchangeMyStatusWindow::Show(bool show) {
  WidgetWindow::Show(show);
  if (!show) return;
  // A sale left open on the last visit shouldn't reappear.
  if (registerWidget) registerWidget->Show(false);
  if (list) list->Show(true);
  RefreshMyStatus();
  if (itemSelect) itemSelect->SetHandler(itemSelect->Tab_Equip, *this, *this);
  setActive(objWithdrawAll, false);
  if (auto client = GameClient::Instance())
    client->packets<Exchange_NotifyState>().add(*this, &ExchangeMyStatusWindow::OnNotifyState);
}

void ExchangeMyStatusWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  auto team = Session::getTeamInfo();
  auto goals = Data::table<AchievementTable>();
  auto goal = goals ? goals->GetAchievementByType(AchievementTaskType::ExchangeAccumEarned) : nullptr;
  // The total is the progress of an achievement. If the tables have no such goal, the label isn't
  // touched.
  if (goal && team->achievement) GUIHelper::setInt(accumEarned, team->achievement->getProgress(goal->id));
  if (list) list->Invalidate();
  if (itemSelect) itemSelect->Invalidate();
  refreshFinished();
}

// --- listings

void ExchangeMyStatusWindow::RefreshMyStatus() {
  // The fetch can outlast this page, so the callback must not run on a destroyed window.
  if (list) list->GetMyStatus(whileAlive(*this, &ExchangeMyStatusWindow::refreshFinished));
}

bool ExchangeMyStatusWindow::isAbleWithdrawAll() const { return list && list->isHasWithdraw(); }
void ExchangeMyStatusWindow::refreshFinished() { GUIHelper::SetInteractable(Btn_WithdrawAll, isAbleWithdrawAll()); }

void ExchangeMyStatusWindow::OnNotifyState(Exchange_NotifyState&) {
  // The notice can also arrive while the page is hidden. Nothing is lost by ignoring it, since
  // Show() fetches the listings anyway.
  if (isActiveAndEnabled()) RefreshMyStatus();
}

void ExchangeMyStatusWindow::OnRegisterItem() {
  RefreshMyStatus();
  Invalidate();
}

// --- selling

int ExchangeMyStatusWindow::filter(const Ref<ItemSchema>& item) { return ExchangeRules::canOffer(*item); }
// Returns how many can be offered: the whole stack, or 0 to refuse it.
int ExchangeMyStatusWindow::filter(const Ref<MaterialSchema>& stack) {
  return ExchangeRules::canOffer(*stack) ? stack->num : 0;
}
void ExchangeMyStatusWindow::onSelected(const Ref<ItemSchema>& item) {
  ShowRegister(item, list ? list->GetCount() : 0);
}
void ExchangeMyStatusWindow::onSelected(const Ref<MaterialSchema>& stack) {
  ShowRegister(stack, list ? list->GetCount() : 0);
}

void ExchangeMyStatusWindow::ShowRegister(const Ref<IBelongItem>& belong, int registeredCount) {
  if (!registerWidget) return;
  registerWidget->Set(belong, registeredCount, *this);
  registerWidget->Show(true);
}

// --- collecting all earnings

// Progress of collecting the listings one after the other. Replies after the time limit are still counted.
struct ExchangeMyStatusWindow::Collecting : Object {
  List<Ref<ExchangeSchema>> work;
  int total = 0, done = 0;
  // Sums over the replies so far, where price is always fee plus crystal.
  int price = 0, fee = 0, crystal = 0;
  // `waits` is set while a request is on its way; `working` ends after the last reply or an error.
  bool working = true, waits = false;
};

void ExchangeMyStatusWindow::OnWithdrawAll() {
  if (isAbleWithdrawAll())
    start(processWithdraw(list->getWithdrawList()));
  else
    Toast::ShowMsg(Toast::Key("exchange.notablewithdrawall"));
}

Routine ExchangeMyStatusWindow::processWithdraw(List<Ref<ExchangeSchema>> work) {
  // The lock gets more time per listing than the loop waits for a reply: for 3 listings it lasts
  // up to 45 seconds, and the waits add up to about 30.
  constexpr float secondsForEach = 15, maxWait = 10;  // seconds
  if (work.isEmpty()) co_return;
  struct Lock {
    Ref<LockUI::LockState> state;
    ~Lock() { state->Dispose(); }  // also if the page is destroyed
  } lock{LockUI::Lock(float(work.size()) * secondsForEach, true)};
  setActive(objWithdrawAll, true);
  auto run = make<Collecting>();
  run->total = work.size();
  run->work = std::move(work);
  float left = 0;
  // Also stops between two requests if the exchange gets locked.
  while (run->working && !ContentsLockManager::isLocked(ContentLockType::Exchange)) {
    if (run->waits) {
      co_await nextFrame();
      // Real time, so that a change of the game's speed doesn't alter the limit.
      left -= frameTime.unscaledDelta;
      if (left < 0) break;
    } else {
      left = maxWait;
      // Sets `waits` again. The next listing follows once the reply has cleared it, so that two
      // withdrawals never overlap within a run.
      collect(run);
    }
  }
  co_await nextFrame();
  RefreshMyStatus();
  Invalidate();  // updates the total earnings
  setActive(objWithdrawAll, false);
  // Also shown after an error or a timeout, with the sums reached by then.
  MessageWindow::ShowOk("exchange.withdrawallresult", {}, {run->done, run->price, run->fee, run->crystal});
}

void ExchangeMyStatusWindow::collect(const Ref<Collecting>& run) {
  if (textWithdrawAll)
    textWithdrawAll->setText(LocalStringMgr::getFormat("ExchangeWindow", "progress", {run->done, run->total}));
  // There is at least one left: the routine refuses an empty list, and the reply to the last
  // listing ends the loop.
  auto listing = run->work.first();
  run->work.removeAt(0);
  run->waits = true;
  auto request = make<Exchange_Withdraw>();
  request->exchangeUid = listing->Id;
  // Holds `run` by reference count, so that a reply after the end of the routine still finds its
  // counters.
  auto onReply = [run, listing](ExchangeMyStatusWindow& self, Exchange_Withdraw::Result& reply) {
    run->price += listing->price;
    // The reply says what the player receives, and the rest of the price is the fee: 1,000 with a
    // reply of 900 gives 100.
    run->fee += listing->price - reply.crystal;
    run->crystal += reply.crystal;
    run->waits = false;
    ++run->done;
    if (run->work.isEmpty()) run->working = false;
    // The sums are updated even if the page is gone, but its list only while it exists.
    if (!self.isDestroyed() && self.list) self.list->removeSchema(listing);
  };
  // An error ends the whole run. The listings not yet requested stay uncollected and can be
  // collected later.
  NetMsgExtension::RequestWithLock(request, *this, onReply,
                                   [run](ExchangeMyStatusWindow&, const ReqError&) { run->working = false; });
}

}  // namespace Kelvo
