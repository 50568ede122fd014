/*
 * Runs the entry window of the tower: the floors around the next one, this week's and the highest
 * result, the time left and the start button. The static info() supplies the weekly record to the
 * window, the list and the floor buttons. A click on a floor goes through its callback to
 * selectStage, which redraws the list. DoInvalidate derives texts and button states from the
 * record and the clock, and schedules its own next run. Rewards and rules cover the tower, and its
 * effects are off while either is open.
 */
#include "Kelvo/screens/tower/InfTowerWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/rooms/EnterRoom.h"
#include "Kelvo/screens/tower/ClearRewardWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(InfTowerStageBtn, InfTowerStageListWidget, InfTowerWindow, InfTowerBattleWidget)

// --- InfTowerStageBtn

static constexpr float floorHeight = look.line + look.gap;  // low enough to show all floors in landscape

void InfTowerStageBtn::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  addBackground(node);
  Rect::of(node).setSize({look.column, floorHeight});
  floor = addPart(node, "floor", {}, {});
  Rect::of(*floor).fill();
  for (auto [state, name, colour] : {std::tuple(&cleared, "cleared", Colour{0.35f, 0.75f, 0.4f, 0.3f}),
                                     {&active, "next", chosen},
                                     {&locked, "locked", Colour{0, 0, 0, 0.4f}}}) {
    auto& plate = addPlate(*floor, name, colour, look.round);
    *state = plate.node();
  }
  auto& number = addText(*floor, "number", {}, {}, look.large);
  number.rect().fill();
  localize(number, "formatstr", "floor");
  // The plain look has one number label for all floors above the first; ground serves the first.
  otherFloorImgs = {Live<Node>(number.node())};
  auto& ground = addText(*floor, "ground", {}, {}, look.large);
  ground.rect().fill();
  localize(ground, "formatstr", "floor");
  basementImg = ground.node();
  auto& mark = addPicture(*floor, "selected", {}, {4, look.line}, look.title);
  pin(mark.node(), {0, 0.5f}, {});
  selected = mark.node();
  skipPlainFields(node, {"fxs"});
}

static void showNumber(Live<Node> picture, bool on, int number) {
  SceneHelper::setActive(picture, on);
  // The number is left alone while the picture is hidden, and a picture without a label simply
  // shows none.
  if (!picture || !on) return;
  if (auto labels = picture->getBelow<Label>(true); !labels.empty())
    GUIHelper::setFormat(Live<Label>(labels.front()), {number});
}

void InfTowerStageBtn::setFloor(int number) {
  // Undoes an earlier setBasement.
  SceneHelper::setActive(floor, true);
  auto record = InfTowerWindow::info();
  if (!record) return;
  stage = number;
  // Cleared wins over locked, and a floor that is neither is active, so one of the three plates is
  // visible.
  bool isCleared = record->isCleared(stage), isLocked = !isCleared && record->isLocked(stage);
  SceneHelper::setActive(cleared, isCleared);
  SceneHelper::setActive(locked, isLocked);
  SceneHelper::setActive(active, !isCleared && !isLocked);
  // The first floor has its own picture. The list and this one are switched by opposite
  // conditions, so they don't show together.
  showNumber(basementImg, stage == 1, stage);
  for (auto& picture : otherFloorImgs) showNumber(picture, stage != 1, stage);
}

void InfTowerStageBtn::setBasement() { SceneHelper::setActive(floor, false); }
void InfTowerStageBtn::setSelected(bool on) { SceneHelper::setActive(selected, on); }
void InfTowerStageBtn::SetActiveFx(bool on) {
  for (auto& effect : fxs) SceneHelper::setActive(effect, on);
}
void InfTowerStageBtn::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](InfTowerStageBtn& self) {
    // Reads stage at the time of the click, so a button that was given another floor reports the
    // new one.
    if (self.callback) self.callback(self.stage);
  });
}

// --- InfTowerStageListWidget

int InfTowerStageListWidget::MaxFloor() {
  // The number of rows in the table serves as the highest floor; 0 without a table.
  auto floors = Data::table<InfTowerTable>();
  return floors ? floors->Count() : 0;
}

int InfTowerStageListWidget::floorAt(int row) const {
  auto record = InfTowerWindow::info();
  // The topmost row is the next floor, but no higher than the last one. With FloorCount 3 and 5
  // cleared floors of 10, top is 6 and rows 0 to 3 are floors 3 to 6. With none cleared, top is
  // raised from 1 to 3, so row 0 gives 0 and rows 1 to 3 are floors 1 to 3. With all 10 cleared,
  // the rows are 7 to 10.
  int top = std::min(record ? record->cleared + 1 : 1, MaxFloor());
  return row + std::max(top, FloorCount) - FloorCount;
}

void InfTowerStageListWidget::DoInvalidate() {
  if (!grid) return;
  // The grid gets its functions once. They read the record, FloorCount and selected_ when they
  // run, so later calls need no more than the refresh below.
  if (!grid->HasData()) {
    grid->show<InfTowerStageBtn>(
        *this, [](InfTowerStageListWidget& self) { return self.FloorCount + 1; },
        [](InfTowerStageListWidget& self, int row, InfTowerStageBtn& button) {
          int number = self.floorAt(row);
          // Row 0 has no floor while the player is at the bottom of the tower.
          button.node().setActive(number > 0);
          button.callback = whileAlive(self, &InfTowerStageListWidget::selectStage);
          button.setFloor(number);
          button.setSelected(self.selected_ == number);
        });
  }
  grid->Refresh(true);
}

void InfTowerStageListWidget::selectStage(int stage) {
  if (stage < 0) return;
  selected_ = stage;
  // Redraws the rows, because the old mark has to go as well as the new one appear.
  Invalidate();
  if (stageSelected) stageSelected(stage);
}

void InfTowerStageListWidget::setCurrent() {
  auto record = InfTowerWindow::info();
  if (grid && record) grid->setPos(MaxFloor() - record->cleared);
}

void InfTowerStageListWidget::SetActiveFx(bool on) {
  if (!grid) return;
  // Reaches the cells that exist now, and skips empty ones.
  for (auto& cell : grid->Objs())
    if (auto button = cell ? cell->get<InfTowerStageBtn>() : nullptr) button->SetActiveFx(on);
}

// The roof follows the floors while they are scrolled.
void InfTowerStageListWidget::onFrame() {
  // Without a first cell there are no floors to follow yet.
  if (!towerCeil || !grid || !grid->getFirst()) return;
  auto& roof = Rect::of(*towerCeil);
  // Changes the height alone. Half the grid's height above its position is the upper edge: at y 10
  // and a height of 400, the roof is placed at 10 + 200 + 392.95 = 602.95.
  roof.setAnchoredPos({roof.anchoredPos().x, grid->node().pos().y + grid->getSize().y / 2 + towerCeilRelPosY});
}

// --- InfTowerWindow

void InfTowerWindow::plain(Node& node) {
  BattleWindow::plain(node);
  auto text = [&](const char* key) -> Live<Label> { return PlainParts::addLocalizedText(node, "InfTowerWindow", key); };
  PlainParts::localize(addPlain<Label>(node, "title"), "windownames", "inftowerwindow");
  title = text("next");
  noRecordTitle = text("norecord")->node();
  highScore_thisweek = text("thisweek");
  highScore = text("highest");
  remainTimeToReset = addPlain<Label>(node, "this_week");
  remainTimeToReset->side = TextSide::Right;  // its caption is on the left
  auto& floors = addPlain<SmartGrid>(node, "floors");
  floors.reverse = true;                                                     // highest floor at the top
  floors.node().get<GridLayout>()->setCell({3 * look.column, floorHeight});  // too wide for a second column
  auto& list = floors.scroll->node().add<InfTowerStageListWidget>();
  list.grid = floors;
  stageList = list;
  Btn_Rule = addPlain<TabMenu>(node, "Btn_Rules");
  Btn_ShowReward = addPlain<Button>(node, "Btn_Rewards");
  Btn_Start = addPlain<Button>(node, "Btn_Start");
  rewardWidget = addPlain<ClearRewardWidget_InfTower>(node, "rewards");
  PlainParts::stretch(rewardWidget->node(), {0, 0}, {1, 1}, {look.gap, look.gap},
                      {look.gap, look.margin + look.line + look.gap});
  // areRewardsOpen goes by the active state, so the first Close would otherwise close the rewards
  // instead of the window.
  rewardWidget->node().setActive(false);
  skipPlainFields(node, {"tmp_title", "Btn_RewardInfo", "eff"});
}

void InfTowerWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Start, *this, &InfTowerWindow::OnStart);
  GUIHelper::AddButtonHandler(Btn_ShowReward, *this, [](InfTowerWindow& self) { self.onShowRewarInfo(true); });
}

Ref<InfTowerSchema> InfTowerWindow::info() {
  auto team = Session::getTeamInfo();
  if (!team) return nullptr;
  auto& record = team->infTower;
  // record is a reference into the team, so the assignment replaces the team's own record. Every
  // caller may therefore trigger the weekly change, and a Ref taken before it still points to the
  // old record.
  if (!record || record->week != TimeUtil::getGameWeek()) record = make<InfTowerSchema>(team->Id());
  return record;
}

void InfTowerWindow::Show(bool show) {
  auto record = info();
  // Hiding works without a character, but opening doesn't.
  if (show && !record) return;
  if (show && stageList) {
    // Preselects the next floor. Once all are cleared this number lies above the top row, so no
    // row is marked.
    stageList->selectStage(record->cleared + 1);
    stageList->Show(true);
    stageList->setCurrent();
  }
  setRule("infTower");
  BattleWindow::Show(show);
}

static int highestEver(const TeamInfo& team) {
  auto goals = Data::table<AchievementTable>();
  auto goal = goals ? goals->GetAchievementByType(AchievementTaskType::InfTowerMaxLevel) : nullptr;
  // Taken from the progress of an achievement, since the weekly record starts anew. Gives 0 if the
  // achievement or the team's progress is missing.
  return goal && team.achievement ? team.achievement->getProgress(goal->id) : 0;
}

static FormatValue orNone(int floor) { return floor > 0 ? FormatValue(floor) : FormatValue("-"); }

void InfTowerWindow::DoInvalidate() {
  if (stageList) stageList->DoInvalidate();
  auto record = info();
  if (!record) return;
  int cleared = record->cleared;
  // Without a row for the next floor, the whole tower is cleared.
  bool isOpen = bool(Data::row<InfTowerTable>(cleared + 1));
  SceneHelper::setActive(title, cleared > 0);
  SceneHelper::setActive(noRecordTitle, cleared == 0);
  // Names the next floor, or the last one when there is none left.
  GUIHelper::setFormat(title, {isOpen ? cleared + 1 : cleared});
  GUIHelper::setFormat(highScore_thisweek, {orNone(cleared)});
  // The team can't be null here, because info() has returned a record.
  GUIHelper::setFormat(highScore, {orNone(highestEver(*Session::getTeamInfo()))});

  auto reset = TimeUtil::getNextGameWeekUSec();
  // Starting ends a while before the weekly reset. If that duration is one hour, the start closes
  // one hour before the reset, and the last hour counts down to the reset instead.
  auto closing = reset - USec(Data::table<GameParameters>()->infTowerForbidenDuration);
  bool isInTime = TimeUtil::GetCurrentUSec() < closing;
  if (isInTime)
    UITimeUpdater::SetRefreshMsg(remainTimeToReset, closing);
  else
    UITimeUpdater::SetRemainTimePlane(remainTimeToReset, reset);
  // Runs this method again at the next switch. Otherwise the start button and the countdown would
  // keep their state past closing or past the reset until something else invalidated the window.
  InvalidateAt(isInTime ? closing : reset);
  // Both conditions must hold, each with its own message: a floor is left, and the week is still
  // open for starts.
  GUIHelper::SetInteractable(Btn_Start, {make<ButtonChecker>(isOpen, Toast::Key("inftower.allcleared")),
                                         make<ButtonChecker>(isInTime, Toast::Key("inftower.notavailable"))});
  BattleWindow::DoInvalidate();
}

void InfTowerWindow::OnStart() {
  // The request carries no floor, so the selection in the list has no influence on the battle.
  if (!ContentsLockManager::isBattleLocked(ContentType::Battle_InfTower))
    requestOnce(*this, make<InfTower_StartBattle>());
}

void InfTowerWindow::OnJoinQueue() {
  auto tower = Data::table<FieldTable>()->findInfTower(0);
  if (!tower) return;
  auto request = make<DungeonQueue_Enqueue>();
  request->dungeonId = tower->id;
  // The id is copied into the handler, because the reply arrives after this method has ended.
  requestOnce(*this, request,
              [id = tower->id](InfTowerWindow&, DungeonQueue_Enqueue::Result& reply) { EnterRoom(reply, id); });
}

// --- rewards and rules

bool InfTowerWindow::areRewardsOpen() const { return rewardWidget && rewardWidget->isActive(); }

void InfTowerWindow::showEffects(bool on) {
  if (stageList) stageList->SetActiveFx(on);
  SceneHelper::setActive(eff, on);
}

void InfTowerWindow::onShowRewarInfo(bool show) {
  BattleWindow::onShowRewarInfo(show);
  // Otherwise its next click would hide the rules, which are hidden already.
  if (show && Btn_Rule) Btn_Rule->setSelected(false);
  if (Btn_RewardInfo) Btn_RewardInfo->setSelected(show);
  auto record = info();
  if (rewardWidget && record) {
    // Set comes before Show, so the rewards open with the current number of cleared floors.
    if (show) rewardWidget->Set(record->cleared);
    rewardWidget->Show(show);
  }
  // Comes last, because it reads the state of the rules after the base class has handled the
  // change. Closing the rewards brings the effects back unless the rules are open.
  showEffects(!show && !(RuleObj && RuleObj->active()));
}

void InfTowerWindow::onShowRule(bool show) {
  BattleWindow::onShowRule(show);
  // The counterpart of the check in onShowRewarInfo: closing the rules keeps the effects off while
  // the rewards are open.
  showEffects(!show && !areRewardsOpen());
}

bool InfTowerWindow::Close() {
  if (areRewardsOpen()) {
    onShowRewarInfo(false);
    // False tells the caller that the window is still open; a second Close gets past this branch.
    return false;
  }
  // Show doesn't switch the effects on, so they are restored here for the next opening.
  showEffects(true);
  return BattleWindow::Close();
}

// --- InfTowerBattleWidget

void InfTowerBattleWidget::DoInvalidate() {
  // Set merely stores the floor, so the widget has to be invalidated afterwards. A floor without a
  // row passes a null reward on.
  auto floor = Data::row<InfTowerTable>(stage_);
  RewardWidget::Set(floor ? Data::row<RewardTable>(floor->reward) : nullptr, rewardIcon, tmp_rewardName,
                    tmp_rewardText);
}

}  // namespace Kelvo
