/*
 * Runs the lobby of a showdown season: standing, opening hours, queue and reward claim. Data comes
 * from the reply to RefreshInfo(), from season notices in OnMsg() and from the record kept in the
 * session; each of these updates ends in Invalidate(), and DoInvalidate() works out the hours and
 * the claim button afresh. EnterQueue() leads to the waiting room, which takes the window's place
 * until its callbacks bring the window back. The search sound starts before the queue request and
 * ends when that fails, the room closes or the window is disabled.
 */
#include "Kelvo/screens/arena/ShowDownSingleWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/screens/arena/PlainRows.h"
#include "Kelvo/screens/arena/RankRewardWidget.h"
#include "Kelvo/screens/arena/ShowDownSingleRewards.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(ShowDownSingleStateWidget, ShowDownSingleWindow, ShowDownSingleWindow::DayEffect)

using SceneHelper::setActive;

// Without a record the rating is 0, which the callers treat as having no standing: dashes instead
// of numbers, and no reward.
static int pointsOf(int season) {
  auto record = ShowDownSingleWindow::showDownSingle();
  return record ? record->GetRating(season) : 0;
}

// --- ShowDownSingleStateWidget

void ShowDownSingleStateWidget::plain(Node& node) {
  using namespace PlainParts;
  PlainRows::beginFacts(node, 3);
  tmp_tier = PlainRows::addFact(node, 0, "tier");
  tmp_rating = PlainRows::addFact(node, 1, "seasonrating");
  tmp_ranking = PlainRows::addFact(node, 2, "place");
  auto& fighting = PlainRows::addValue(node, 2);
  localize(fighting, "arena", "inbattle");
  isBattleObj = fighting.node();
  auto& icon = addPicture(node, "tier", {}, {look.icon, look.icon}, look.field);
  pin(icon.node(), {0.5f, 0.5f}, {});
  tierIcon = icon;
}

// The rating isn't passed in but read from the session's record on redraw, so a new record must be
// stored before this call.
void ShowDownSingleStateWidget::SetMyRanking(int season, uint32_t myRanking, bool inBattle) {
  season_ = season;
  myRank_ = myRanking;
  inBattle_ = inBattle;
  InvalidateNow();
}

void ShowDownSingleStateWidget::DoInvalidate() {
  // With 0 points the battle mark stays hidden even if inBattle_ is set, and the place's label
  // shows a dash. With 1200 points and inBattle_ set, the mark replaces the place.
  int points = pointsOf(season_);
  auto [tier, row] = Data::table<ShowDownSingleTable>()->GetTier(points, true);
  if (tmp_tier) tmp_tier->setText(MonsterDescTool::BuildShowDownTier(tier));
  if (row) GUIHelper::setSprite(tierIcon, row->icon);
  setActive(isBattleObj, points != 0 && inBattle_);
  setActive(tmp_ranking, points == 0 || !inBattle_);
  if (points != 0) {
    GUIHelper::setInt(tmp_rating, points);
    GUIHelper::setFormat(tmp_ranking, {int(myRank_)});
    return;
  }
  for (auto& label : {tmp_rating, tmp_ranking})
    if (label) label->setText("-");
}

// --- ShowDownSingleWindow

void ShowDownSingleWindow::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{648, 500};
  // The margins of 24 leave 600 of 648. Two gaps of 15 leave 570 for three columns, so each is 190
  // wide.
  constexpr float inner = size.x - 48, third = (inner - 30) / 3;
  coverScreen(node);
  node.add<PlainWindow>();
  showCloseBtn = false;
  auto& panel = addPicture(node, "full", {}, size, look.panel, 2 * look.round);
  panel.hitTarget = true;
  auto& full = panel.node();
  this->full = full;
  auto& title = addText(full, "title", {}, {400, 32}, look.large);
  title.side = TextSide::Left;
  title.colour = look.title;
  pin(title.node(), {0, 1}, {24, -16});
  tmp_title = title;
  auto& close = addTextButton(full, "close", {}, {look.line, look.line}, "×");
  close.node().add<CloseWindowBtn>();
  pin(close.node(), {1, 1}, {-16, -12});

  // Measures from the panel's upper left corner, with the distance negated because y grows
  // upwards. Column 2 starts at 24 + 205 * 2 = 434 and ends at 624, which leaves the right margin
  // of 24.
  auto place = [&](Node& part, int column, float below, float height) {
    Rect::of(part).setSize({third, height});
    pin(part, {0, 1}, {24 + (third + 15) * float(column), -below});
  };
  for (auto [tab, name, column] : {std::tuple(&Btn_Rule, "Rules", 0), {&Btn_RewardInfo, "Rewards", 1}}) {
    *tab = addPlain<TabMenu>(full, name);
    (*tab)->setText(name);
    place((*tab)->node(), column, 66, look.line);
  }
  Btn_Minimize = addTextButton(full, "Btn_Minimize", {}, {third, look.line}, "Minimise");
  Btn_Minimize->node().get<Image>()->bare = look.otherButton;
  place(Btn_Minimize->node(), 2, 66, look.line);

  float day = inner / 7;
  for (auto weekday : PeriodOfDay::EveryDay) {
    auto name = std::string(toText(weekday));
    auto& box = addPart(full, name, {}, {day - 6, 32});
    // The number of marks so far serves as the column, so it has to be read before this day's mark
    // is added: the first box is at 24, the second about 86 further right.
    pin(box, {0, 1}, {24 + day * float(dayEffects.size()), -124});
    // Only the plate becomes the mark. The name belongs to the box, so it stays visible on the
    // other days.
    dayEffects.add({weekday, addPlate(box, "today", chosen, look.round).node()});
    localize(addText(box, "name", look.small), "arena", name);
  }
  constexpr Vector2 sides{24, 24};
  stateWidget = addPlain<ShowDownSingleStateWidget>(full, "standing");
  // The three strips follow each other with gaps of 8: 168 to 268, 276 to 320 and 328 to 400.
  below(*stateWidget, 168, 100, sides);
  auto& best = addPart(full, "best", {}, {});
  PlainRows::beginFacts(best, 1);
  below(best, 276, 44, sides);
  timeDay1 = PlainRows::addFact(best, 0, "hours");
  localize(*timeDay1, "arena", "fromto");
  auto& hours = addPart(full, "hours", {}, {});
  PlainRows::beginFacts(hours, 2);
  below(hours, 328, 72, sides);
  remainTime = PlainRows::addFact(hours, 0, "open");
  round = PlainRows::addFact(hours, 1, "round");
  this->hours = hours;
  for (auto [button, name, caption, column] : {std::tuple(&Btn_GoToStore, "Btn_Shop", "Shop", 0),
                                               {&Btn_ClaimReward, "Btn_TakeReward", "Take the reward", 1},
                                               {&Btn_GameStart, "Btn_Fight", "Fight", 2}}) {
    *button = addTextButton(full, name, {}, {third, look.line}, caption);
    (*button)->node().get<Image>()->bare = button == &Btn_GameStart ? look.mainButton : look.otherButton;
    place((*button)->node(), column, size.y - look.line - 24, look.line);
  }

  // The rules and the rewards cover the lower part of the window.
  auto& rules = addPicture(full, "rules", {}, {}, look.panel);
  RuleObj = rules.node();
  auto& rule = addText(rules.node(), "text", {}, {}, look.normal);
  rule.rect().fill({look.margin, look.margin});
  rule.setWraps(true);
  tmp_rule = rule;
  rewardWidget = addPlain<ClearRewardWidget_ShowDownSingle>(full, "rewards");
  for (auto* part : {&rules.node(), &rewardWidget->node()}) {
    // Starting 120 below the top edge, they hide the days and what lies under them, while the row
    // of tabs, which starts at 66, stays in reach.
    stretch(*part, {0, 0}, {1, 1}, {24, 24}, {24, 120});
    part->setActive(false);
  }

  // A child of the window's own node rather than of the panel, since it must stay visible while
  // the panel is inactive. The same holds for the waiting room.
  auto& little = addTextButton(node, "minimized", {}, {180, 44}, "Free-for-all");
  little.node().get<Image>()->bare = look.panel;
  pin(little.node(), {0.5f, 0}, {-30, 215});
  minimized = little.node();
  little.node().setActive(false);
  waitingRoom = addPlain<DungeonWaitingRoom_ShowDownSingle>(node, "room");
  waitingRoom->node().setActive(false);
  skipPlainFields(node, {"timeDay2", "Btn_CancelBattle", "finding"});
}

void ShowDownSingleWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_GameStart, *this, &ShowDownSingleWindow::EnterQueue);
  GUIHelper::AddButtonHandler(Btn_ClaimReward, *this, &ShowDownSingleWindow::OnClaimReward);
  GUIHelper::AddButtonHandler(Btn_GoToStore, *this, &ShowDownSingleWindow::OnGoToStore);
  GUIHelper::AddButtonHandler(Btn_Minimize, *this, [](ShowDownSingleWindow& self) { self.SetMinimized(true); });
  GUIHelper::AddButtonHandler(minimized, *this, [](ShowDownSingleWindow& self) { self.SetMinimized(false); });
  closeCallback = [this] { return linkCloseFunction(); };
  if (!waitingRoom) return;
  waitingRoom->onFolded = whileAlive(*this, &ShowDownSingleWindow::foldWithRoom);
  waitingRoom->onClosed = whileAlive(*this, &ShowDownSingleWindow::onRoomClosed);
}

Ref<ShowDownSingleTeamSchema> ShowDownSingleWindow::showDownSingle() {
  auto team = Session::getTeamInfo();
  return team ? team->showDownSingle : nullptr;
}

void ShowDownSingleWindow::Show(bool show) {
  auto client = GameClient::Instance();
  if (show) {
    // The room is closed before the window is restored: if that runs onRoomClosed(), a folded room
    // would leave the window minimized, which the next call undoes.
    if (waitingRoom) waitingRoom->Close();
    SetMinimized(false);
    RefreshInfo();
    setTitle("showdownsingle");
    setRule("showdownsingle");
    if (client) client->addReceiveFilter(*this);
  } else {
    if (client) client->removeReceiveFilter(*this);
    // The battle begins or the field ends, so the waiting room closes, too.
    if (waitingRoom && waitingRoom->isActive() && MainUI::clearing()) waitingRoom->Show(false);
  }
  BattleWindow::Show(show);
}

// Hides the window's info bar while it is minimized, so that the main screen shows its own again.
static void setInfoBarEnabled(ShowDownSingleWindow& window, bool on) {
  if (auto bar = window.node().get<OpenInfoBar>()) bar->setEnabled(on);
}

void ShowDownSingleWindow::SetMinimized(bool on) {
  setActive(full, !on);
  setActive(minimized, on);
  setInfoBarEnabled(*this, !on);
}

// The waiting room, folded or not, replaces both forms of the window.
void ShowDownSingleWindow::foldWithRoom(bool folded) {
  // Kept for onRoomClosed(), which gives the window the form the room had: folded leads to
  // minimized, open to the full panel.
  isFolded_ = folded;
  setActive(full, false);
  setActive(minimized, false);
  setInfoBarEnabled(*this, !folded);
}

void ShowDownSingleWindow::onRoomClosed() {
  search_.end();
  SetMinimized(isFolded_);
}

// Closes one layer per call: the reward list first, then the waiting room. True means that
// something was closed here; false leaves the close to the caller.
bool ShowDownSingleWindow::linkCloseFunction() {
  if (rewardWidget && rewardWidget->isActive()) {
    onShowRewarInfo(false);
    return true;
  }
  if (!waitingRoom || !waitingRoom->isActive()) return false;
  waitingRoom->Close();
  return true;
}

void ShowDownSingleWindow::onShowRewarInfo(bool show) {
  BattleWindow::onShowRewarInfo(show);
  if (Btn_RewardInfo) Btn_RewardInfo->setSelected(show);
  if (rewardWidget && show) rewardWidget->Show(true);
  if (rewardWidget && !show) rewardWidget->Close();
}

// --- season

void ShowDownSingleWindow::RefreshInfo() {
  // Removes the standing of an earlier opening while the request is under way.
  if (stateWidget) stateWidget->SetMyRanking(0, 0, false);
  NetMsgExtension::RequestWithLock(make<ShowDownSingle_GetInfo>(), *this,
                                   [](ShowDownSingleWindow& self, ShowDownSingle_GetInfo::Result& reply) {
                                     self.myRanking_ = reply.myRanking;
                                     self.season_ = reply.season;
                                     self.phase_ = reply.phase;
                                     // The record belongs to the session, so it's stored even if
                                     // the window has been destroyed. It must come before the
                                     // widgets are filled, as pointsOf() reads the rating from it.
                                     if (auto team = Session::getTeamInfo())
                                       team->showDownSingle = reply.showDownSingle;
                                     if (self.isDestroyed()) return;
                                     if (self.stateWidget)
                                       self.stateWidget->SetMyRanking(reply.season, reply.myRanking, reply.inBattle);
                                     if (self.rewardWidget)
                                       self.rewardWidget->Set(pointsOf(reply.season), reply.myRanking, reply.inBattle);
                                     self.Invalidate();
                                   });
}

void ShowDownSingleWindow::OnMsg(const Ref<NetMsgResult>& message) {
  // The type code is what makes the cast below valid. A notice brings season and phase only; place
  // and rating remain those of the last reply.
  if (message->typeCode() != ShowDownSingleSeasonStateNotify::Code) return;
  auto& news = static_cast<ShowDownSingleSeasonStateNotify&>(*message);
  season_ = news.season;
  phase_ = news.phase;
  Invalidate();
}

List<ItemType> ShowDownSingleWindow::earned() const {
  return Data::table<ShowDownSingleTable>()->GetRankingRewards(myRanking_, pointsOf(season_));
}

// IsClaimed() resets a record of an earlier season to the current one.
void ShowDownSingleWindow::DoInvalidate() {
  // Comes before the early return because the hours need neither a record nor a season.
  showHours();
  auto record = showDownSingle();
  if (!record || season_ == 0) return GUIHelper::SetInteractable(Btn_ClaimReward, false);
  bool hasReward = pointsOf(season_) >= 1 && !earned().isEmpty();
  // Has to precede the redraw of the state widget, which reads its rating from the record that
  // this call may reset.
  bool isClaimed = record->IsClaimed(season_);
  if (stateWidget) stateWidget->Set();
  // The reward can be claimed only off season, once, and with something to claim. Each condition
  // carries the toast for its own failure. With 0 points, hasReward is false before earned() is
  // even asked.
  GUIHelper::SetInteractable(Btn_ClaimReward,
                             {make<ButtonChecker>(phase_ == ShowDownSingleSeasonPhase::OffSeason,
                                                  Toast::Key("arena.claimreward.inbattlephase")),
                              make<ButtonChecker>(!isClaimed, Toast::Key("arena.claimreward.alreadyclaimed")),
                              make<ButtonChecker>(hasReward, Toast::Key("arena.claimreward.noreward"))});
}

// Only the first field is used for the lobby. The result is null if the table is missing or lists
// none, which callers must check.
static Ptr<const ShowDownSingleData> showdownField() {
  auto fields = Data::table<FieldTable>();
  return fields && !fields->showDownSingleFields.isEmpty() ? fields->showDownSingleFields.first().get() : nullptr;
}

void ShowDownSingleWindow::showHours() {
  auto [second, today] = TimeUtil::getSecsOfDay();
  if (auto field = showdownField()) {
    InvalidateContentStatus(ContentType::Battle_ShowDownSingle, field->id, remainTime, nullptr, {Btn_GameStart});
    // The table counts rounds from 0, so round 0 is shown as 1. Without a period the label keeps
    // its text.
    if (auto hours = Data::table<FieldInfoTable>()->GetNearestPeriod(field->id, second, today))
      GUIHelper::setFormat(round, {hours->round + 1});
  }
  for (auto& mark : dayEffects) setActive(mark.obj, mark.dayOfWeek == today);
  auto rules = Data::table<ShowDownSingleTable>();
  for (auto& label : {timeDay1, timeDay2}) GUIHelper::setFormat(label, {rules->startHour, rules->endHour});
}

// --- queue

void ShowDownSingleWindow::EnterQueue() {
  if (ContentsLockManager::isBattleLocked(ContentType::Battle_ShowDownSingle)) return;
  // Begins before the request, so a refusal and a request error must both end it. On success it
  // goes on until onRoomClosed() or onDisable().
  search_.begin();
  Invalidate();
  auto field = showdownField();
  auto request = make<DungeonQueue_Enqueue>();
  if (field) request->dungeonId = field->id;
  NetMsgExtension::RequestWithLock(
      request, *this,
      [id = request->dungeonId](ShowDownSingleWindow& self, DungeonQueue_Enqueue::Result& reply) {
        // Three outcomes: a refusal shows a toast and ends the search; success with the window
        // inactive leaves the queue again, since the room wouldn't be seen; success with the
        // window active opens the room.
        bool isIn = reply.result == DungeonQueue_Enqueue::ResultCode::Success;
        if (!isIn) Toast::ShowMsg(Toast::Key("dungeonqueue", toText(reply.result)));
        if (!isIn) self.search_.end();
        // The window was closed in the meantime.
        if (isIn && !self.isActive()) NetMsgExtension::Request(make<DungeonQueue_Dequeue>());
        if (!isIn || !self.isActive() || !self.waitingRoom) return;
        self.waitingRoom->Set(reply.roomId, id, reply.isPublic, reply.isAutoStart);
        self.waitingRoom->Show(true);
      },
      [](ShowDownSingleWindow& self, const ReqError&) { self.search_.end(); });
}

// --- buttons

void ShowDownSingleWindow::OnGoToStore() { GoToShop::OpenStore(StoreMenuCategory::Arena); }

void ShowDownSingleWindow::OnClaimReward() {
  // Nothing is sent yet: the request goes out when the opened widget calls back.
  RankRewardWidget::Open(node(), myRanking_, earned(), whileAlive(*this, &ShowDownSingleWindow::DoClaimReward));
}

void ShowDownSingleWindow::DoClaimReward() {
  if (ContentsLockManager::isBattleLocked(ContentType::Battle_ShowDownSingle)) return;
  requestOnce(*this, make<ShowDownSingle_ClaimReward>(),
              [](ShowDownSingleWindow& self, ShowDownSingle_ClaimReward::Result& reply) {
                Session::applyReward(reply.reward);
                // The new record must be in place before the redraw, where IsClaimed() reads it
                // and the claim button follows.
                if (auto team = Session::getTeamInfo()) team->showDownSingle = reply.showDown;
                self.Invalidate();
              });
}

}  // namespace Kelvo
