/*
 * Runs the arena lobby: the player's standing, the queue for duels, the reward for last week's
 * rank, and the panels laid over them. Showing the window requests the ranks; the reply stores
 * last week's rank and invalidates the window, and DoInvalidate() works out buttons and reward
 * from that rank, the team's arena record and the queue flag. The flag changes through
 * setInQueue(), which keeps sound and redraw in step with it. A claim goes from the button through
 * a dialog to the server, and its reply updates the record that the next redraw reads.
 */
#include "Kelvo/screens/arena/ArenaWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/arena/ArenaBoards.h"
#include "Kelvo/screens/arena/ArenaHistoryWindow.h"
#include "Kelvo/screens/arena/PlainRows.h"
#include "Kelvo/screens/arena/RankRewardWidget.h"
#include "Kelvo/screens/characters/TeamStatsWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ArenaTable.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(ArenaStateWidget, ClearRewardWidget_Arena, ArenaWindow)

using SceneHelper::setActive;

// --- ArenaStateWidget

void ArenaStateWidget::plain(Node& node) {
  // fact() takes the next row on each call, so the order of the calls is the order on the screen.
  // The 6 passed to beginFacts() matches the six calls below and has to change with them.
  int line = 0;
  auto fact = [&](const char* name) -> Label& { return PlainRows::addFact(node, line++, name); };
  PlainRows::beginFacts(node, 6);
  tmp_ranking = fact("place");
  // Shares row 0 with tmp_ranking. DoInvalidate() shows one of the two, depending on whether the
  // rank is 0.
  noRank = PlainRows::addValue(node, 0).node();
  tmp_win = fact("won");
  tmp_lose = fact("lost");
  tmp_winRate = fact("rate");
  PlainParts::localize(*tmp_winRate, "arena", "percent");
  auto& power = fact("power");
  teamStats = power.node().add<TeamStatsWidget>();
  teamStats->tmp_powerVal = power;
  tmp_remainTime = fact("newweek");
}

void ArenaStateWidget::SetMyRanking(uint32_t myRanking) {
  myRank_ = myRanking;
  InvalidateNow();
}

void ArenaStateWidget::DoInvalidate() {
  auto standing = ArenaWindow::arenaTeamInfo();
  // Without a record the texts keep what they showed before.
  if (!standing) return;
  if (teamStats) teamStats->Set(MainUI::hero());
  GUIHelper::setFormat(tmp_ranking, {int(myRank_)});
  setActive(noRank, myRank_ == 0);
  setActive(tmp_ranking, myRank_ != 0);
  GUIHelper::setInt(tmp_win, standing->win);
  GUIHelper::setInt(tmp_lose, standing->lose);
  int duels = standing->win + standing->lose;
  // The product is computed in 64 bits so that a large number of wins can't overflow, and the
  // division rounds down: 2 wins and 1 loss give 200 / 3 = 66. Without duels the rate is 0, which
  // also avoids a division by zero.
  GUIHelper::setFormat(tmp_winRate, {duels > 0 ? int(int64_t(standing->win) * 100 / duels) : 0});
  UITimeUpdater::SetRefreshMsg(tmp_remainTime, TimeUtil::getNextGameWeekUSec());
}

// --- ClearRewardWidget_Arena

void ClearRewardWidget_Arena::plain(Node& node) {
  node.add<FitContent>();
  node.add<Image>().bare = look.panel;
  grid = addPlainGrid(node, "places", {look.column, look.icon + 2 * look.gap});
  grid->scroll->node().rect()->fill();
}

// The result is also null if the table isn't available, so callers can't tell that from a rank
// without a reward.
Ptr<const ArenaRewardInfo> ClearRewardWidget_Arena::rewardBracketOf(uint32_t ranking) {
  auto table = Data::table<ArenaTable>();
  return table ? table->getRankRewardInfo(arenaType, ranking) : nullptr;
}

// A bracket can name a reward that has no row. The list is then empty, and buildRewards() and
// SetMyReward() treat it like no reward.
RewardItems ClearRewardWidget_Arena::rewardItemsOf(const ArenaRewardInfo& bracket) {
  auto reward = Data::row<RewardTable>(bracket.reward);
  return reward ? rewardValidate(reward->items, reward->points) : RewardItems(empty);
}

// Returns a pattern and not the finished label; SetMyReward() fills the number in. Rank 1 gets the
// plain pattern, and a higher number gets a "~" in front, as its bracket may cover several places.
Text ClearRewardWidget_Arena::GetStringFmt(int rank) {
  auto place = LocalStringMgr::getString("formatstr", "rank");
  return rank > 1 ? Text("~" + place.str()) : place;
}

// Clearing first keeps a second call from doubling the entries. Brackets without things to give
// are left out, so the list can be shorter than the table's.
void ClearRewardWidget_Arena::buildRewards() {
  rewardsNormal_.clear();
  auto row = Data::row<ArenaTable>(arenaType);
  if (!row) return;
  for (auto& bracket : row->rankRewards)
    if (auto things = rewardItemsOf(*bracket); !things.isEmpty()) rewardsNormal_.add({bracket->rank, things});
}

void ClearRewardWidget_Arena::Show(bool show) {
  // onWake() has already built the list. If it came out empty then, for example because the row
  // was missing, each opening tries again.
  if (show && rewardsNormal_.isEmpty()) buildRewards();
  ClearRewardWidget::Show(show);
}

// --- ArenaWindow

void ArenaWindow::plain(Node& node) {
  using namespace PlainParts;
  BattleWindow::plain(node);
  // The info bar is used without a null check, so the node must have one by now. Keep this after
  // the base class has built its part.
  node.get<OpenInfoBar>()->arenapoint = true;
  tmp_title = addPlain<Label>(node, "title");
  arenaState = addPlain<ArenaStateWidget>(node, "standing");
  auto& hours = create("hours", &node);
  PlainRows::beginFacts(hours, 1);
  remainTime = PlainRows::addFact(hours, 0, "open");
  // The local variable hides the field of the same name, hence the `this`.
  this->hours = hours;
  addLocalizedText(node, "arena", "lastweek").colour = look.faint;
  myReward = addPlain<ClearRewardItem>(node, "earned");
  myRewardEmpty = addLocalizedText(node, "arena", "noreward").node();
  finding = addLocalizedText(node, "arena", "searching").node();
  Btn_Rule = addPlain<TabMenu>(node, "Btn_Rules");
  for (auto [button, name] : {std::pair(&Btn_ShowReward, "Btn_Rewards"),
                              {&Btn_History, "Btn_Duels"},
                              {&Btn_Rank, "Btn_Rank"},
                              {&Btn_GoToStore, "Btn_Shop"},
                              {&Btn_ClaimReward, "Btn_TakeReward"},
                              {&Btn_GameStart, "Btn_Fight"},
                              {&Btn_CancelBattle, "Btn_StopLooking"}})
    *button = addPlain<Button>(node, name);
  // The three panels cover the lobby and start inactive. They are laid over after their own
  // content has been built.
  auto layOver = [&](Node& part) {
    stretch(part, {0, 0}, {1, 1}, {look.gap, look.gap}, {look.gap, look.margin + look.line + look.gap});
    part.setActive(false);
  };
  history = addPlain<ArenaHistoryWindow>(node, "duels");
  layOver(history->node());
  ranks = addPlain<ArenaRankWindow>(node, "ranks");
  layOver(ranks->node());
  rewardWidget = addPlain<ClearRewardWidget_Arena>(node, "rewards");
  layOver(rewardWidget->node());
  skipPlainFields(node, {"Btn_RewardInfo"});
}

void ArenaWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_GameStart, *this, &ArenaWindow::EnterArenaQueue);
  GUIHelper::AddButtonHandler(Btn_CancelBattle, *this, &ArenaWindow::LeaveArenaQueue);
  GUIHelper::AddButtonHandler(Btn_History, *this, &ArenaWindow::OnHistory);
  GUIHelper::AddButtonHandler(Btn_ClaimReward, *this, &ArenaWindow::OnClaimReward);
  GUIHelper::AddButtonHandler(Btn_GoToStore, *this, &ArenaWindow::OnGoToStore);
  GUIHelper::AddButtonHandler(Btn_ShowReward, *this, [](ArenaWindow& self) { self.onShowRewarInfo(true); });
  GUIHelper::AddButtonHandler(Btn_Rank, *this, [](ArenaWindow& self) {
    if (self.ranks) self.ranks->Show(true);
  });
  closeCallback = [this] { return linkCloseFunction(); };
}

// This is the shared record and not a copy: DoClaimReward() writes the claimed week into it, and
// DoInvalidate() reads it from there.
Ref<ArenaTeamSchema> ArenaWindow::arenaTeamInfo() {
  auto team = Session::getTeamInfo();
  return team ? team->arena : nullptr;
}

void ArenaWindow::Show(bool show) {
  if (show) {
    // Starts each visit outside the queue. This only resets the window's own state and sends no
    // request.
    setInQueue(false);
    RefreshArenaInfo();
    setTitle("arena");
    setRule("arena");
  } else {
    // Sends nothing if the player isn't queued, so hiding an idle lobby is free of requests.
    LeaveArenaQueue();
    if (history) history->Close();
    if (ranks) ranks->Close();
  }
  BattleWindow::Show(show);
}

void ArenaWindow::RefreshArenaInfo() {
  // Must be set when the request is sent and not when the reply arrives. DoInvalidate() compares
  // it with the current week and would otherwise send another request on each redraw in between.
  // The rank is set to 0 as well, so the lobby shows no rank while it waits.
  week_ = TimeUtil::getGameWeek();
  if (arenaState) arenaState->SetMyRanking(0);
  NetMsgExtension::RequestWithLock(make<Arena_GetInfo>(), *this, [](ArenaWindow& self, Arena_GetInfo::Result& reply) {
    self.lastRank_ = reply.lastRank;
    // The reply can arrive after the window has been destroyed, and the lines below use its
    // widgets.
    if (self.isDestroyed()) return;
    if (self.arenaState) self.arenaState->SetMyRanking(reply.myRanking);
    self.Invalidate();
  });
}

// --- queue

void ArenaWindow::setInQueue(bool on) {
  inQueue_ = on;
  on ? search_.begin() : search_.end();
  Invalidate();
}

void ArenaWindow::EnterArenaQueue() {
  // A second press while the player is queued ends here, so it can't send a second request.
  if (inQueue_ || ContentsLockManager::isBattleLocked(ContentType::Battle_Arena)) return;
  // The buttons and the sound change before the server has answered. That's why the success
  // handler is empty, while the error handler has to take the change back.
  setInQueue(true);
  NetMsgExtension::RequestWithLock(
      make<ArenaQueue_Enqueue>(), *this, [](ArenaWindow&, ArenaQueue_Enqueue::Result&) {},
      [](ArenaWindow& self, const ReqError&) { self.setInQueue(false); });
}

// Sends no request if the window closes because the duel begins: the server has already removed the player.
void ArenaWindow::LeaveArenaQueue() {
  if (!inQueue_ || MainUI::clearing()) return;
  // With the flag cleared first, a further call returns early. Closing the window after leaving
  // the queue therefore doesn't send a second dequeue.
  setInQueue(false);
  NetMsgExtension::RequestWithLock(make<ArenaQueue_Dequeue>(), *this, [](ArenaWindow&, ArenaQueue_Dequeue::Result&) {});
}

// Returns false if the panel isn't open.
template <class T>
static bool closePanel(const Live<T>& panel) {
  if (!panel || !panel->isActive()) return false;
  panel->Close();
  return true;
}

// Each call undoes one thing and returns false as long as the window stays: first the queue, then
// an open panel, and last the window itself. The `||` stops at the first panel that was open, so
// the history closes before the ranks.
bool ArenaWindow::Close() {
  if (inQueue_) {
    LeaveArenaQueue();
    return false;
  }
  if (closePanel(history) || closePanel(ranks)) return false;
  return BattleWindow::Close();
}

// True if the reward panel was open and has just been closed. closeCallback passes this answer on.
bool ArenaWindow::linkCloseFunction() { return closePanel(rewardWidget); }

// --- content

uint32_t ArenaWindow::lastRanking() const { return lastRank_ ? lastRank_->ranking : 0; }

void ArenaWindow::DoInvalidate() {
  auto standing = arenaTeamInfo();
  if (!standing) return;
  if (week_ != TimeUtil::getGameWeek()) RefreshArenaInfo();  // a new week has begun while the window is open
  if (arenaState) arenaState->Set();
  setActive(finding, inQueue_);
  setActive(Btn_CancelBattle, inQueue_);
  setActive(Btn_GameStart, !inQueue_);
  showHours();
  auto ranking = lastRanking();
  // The claim is remembered by the week it was made in. Once the next week begins the numbers
  // differ, and the button works again without a reset.
  bool isClaimed = standing->claimedSeason == TimeUtil::getGameWeek();
  // The order of the checks decides which toast appears. A player without a rank who has claimed
  // this week is told about the claim and not about the missing reward.
  GUIHelper::SetInteractable(Btn_ClaimReward,
                             {make<ButtonChecker>(!isClaimed, Toast::Key("arena.claimreward.alreadyclaimed")),
                              make<ButtonChecker>(bool(ClearRewardWidget_Arena::rewardBracketOf(ranking)),
                                                  Toast::Key("arena.claimreward.noreward"))});
  GUIHelper::SetInteractable(Btn_History, standing->win + standing->lose > 0);
  SetMyReward(ranking);
}

void ArenaWindow::showHours() {
  auto fields = Data::table<FieldTable>();
  // The hours are those of the first arena field. Without such a field the fight button is
  // disabled and the remaining time is left as it was.
  auto field = fields && !fields->arenaFields.isEmpty() ? fields->arenaFields.first() : nullptr;
  auto [second, day] = TimeUtil::getSecsOfDay();
  bool isOpen = field && Data::table<FieldInfoTable>()->IsAvailableTime2(field->id, second, day);
  GUIHelper::SetInteractable(Btn_GameStart, isOpen, Toast::Key("errormsgs", "notavailable_period"));
  if (field) InvalidateContentStatus(ContentType::Battle_Arena, field->id, remainTime, nullptr, empty);
}

// Shows the rank label of the bracket with the player's own rank in it.
void ArenaWindow::SetMyReward(uint32_t myRank) {
  auto bracket = ClearRewardWidget_Arena::rewardBracketOf(myRank);
  auto things = bracket ? ClearRewardWidget_Arena::rewardItemsOf(*bracket) : RewardItems(empty);
  setActive(myReward, !things.isEmpty());
  setActive(myRewardEmpty, things.isEmpty());
  // The two nodes above have been switched by now, so "no reward" appears even if the myReward
  // widget is missing.
  if (things.isEmpty() || !myReward) return;
  auto own = format("<color=yellow><size=18>{0}</size></color>", myRank);
  // The pattern belongs to the bracket but is filled with the player's own rank: place 57 appears
  // as a yellow 57, with a "~" in front if the bracket's last rank is above 1.
  myReward->Set(bracket->rank + 1, things, format(ClearRewardWidget_Arena::GetStringFmt(bracket->rank), own), -1);
}

void ArenaWindow::onShowRewarInfo(bool show) {
  BattleWindow::onShowRewarInfo(show);
  if (!rewardWidget) return;
  if (show)
    rewardWidget->Show(true);
  else
    rewardWidget->Close();
}

// --- buttons

void ArenaWindow::OnHistory() {
  if (history) history->Show(true);
}

void ArenaWindow::OnGoToStore() { GoToShop::OpenStore(StoreMenuCategory::Arena); }

void ArenaWindow::OnClaimReward() {
  auto ranking = lastRanking();
  auto bracket = ClearRewardWidget_Arena::rewardBracketOf(ranking);
  // Checks more than the button does: a bracket may exist while its reward has no row in the
  // table, and the dialog would then have nothing to show.
  if (!bracket || !Data::row<RewardTable>(bracket->reward)) return Toast::ShowMsg(Toast::Key("arenaresult.noreward"));
  // Opening the dialog claims nothing yet. The request is sent when the dialog calls
  // DoClaimReward().
  RankRewardWidget::Open(node(), ranking, List<Text>{bracket->reward}, whileAlive(*this, &ArenaWindow::DoClaimReward));
}

void ArenaWindow::DoClaimReward() {
  // Checked at the moment of the claim, since the dialog may have been open for a while.
  if (ContentsLockManager::isBattleLocked(ContentType::Battle_Arena)) return;
  requestOnce(*this, make<ArenaInfo_ClaimReward>(), [](ArenaWindow& self, ArenaInfo_ClaimReward::Result& reply) {
    Session::applyReward(reply.reward);
    // Has to happen before the redraw, which disables the claim button by comparing this week
    // number with the current one.
    if (auto standing = arenaTeamInfo()) standing->claimedSeason = reply.claimedSeason;
    self.Invalidate();
    Toast::ShowMsg(Toast::Key("arena.claimreward"));
  });
}

}  // namespace Kelvo
