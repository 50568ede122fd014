#include "Kelvo/screens/dungeons/DailyDungeonWindow.h"

#include "engine/play/Timing.h"
#include "engine/ui/Image.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/DungeonModes.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/dungeons/DungeonDifficulties.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(DayDungeonBattleWidget, DayDungeonWindow, DailyDungeonBattleWidget, DatingDungeonBattleWidget,
        DailyDungeonWindow, DatingDungeonWindow)

// --- DayDungeonBattleWidget

void DayDungeonBattleWidget::plain(Node& node) {
  bossPortrait = addPlain<Image>(node, "icon");
  tmp_bossname = addPlain<Label>(node, "name");
  tmp_bosslv = addPlain<Label>(node, "grade");
  tmp_bossdesc = addPlain<Label>(node, "text");
  constexpr float line = 28;
  const std::pair<Live<Label>*, const char*> facts[] = {{&tmp_battlePower, "Recommended power"},
                                                        {&tmp_dangerLevel, "Danger"},
                                                        {&tmp_rewardText, "Reward"},
                                                        {&tmp_remainTicket, "Ticket count"}};
  auto& box = PlainParts::addPart(node, "facts", {}, {look.column, line * float(std::size(facts))});
  box.add<FitContent>();
  float top = 0;
  for (auto& [value, key] : facts) {
    *value = PlainParts::addText(box, key, {}, {}, look.normal);
    (*value)->setText("-");
    PlainParts::addCaption(**value, "captions", key);
    PlainParts::below((*value)->node(), std::exchange(top, top + line), line);
  }
  // The reward's text also names it, and there is only one difficulty.
  skipPlainFields(
      node, {"difficultyBtn", "rewardIcon", "tmp_rewardName", "tmp_resetTicketCost", "tmp_otherDayCost", "areaDots"});
}

void DayDungeonBattleWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_GameStart, *this, &DayDungeonBattleWidget::StartBattle);
}

void DayDungeonBattleWidget::Set(const Text& dungeonId, int difficulty) {
  dungeonId_ = dungeonId;
  difficulty_ = difficulty;
  Invalidate();
}

void DayDungeonBattleWidget::DoInvalidate() {
  auto field = Data::row<FieldTable>(dungeonId_);
  if (!field || !isOwn(*field)) return SceneHelper::setActive(Btn_GameStart, false);
  auto parameters = Data::table<GameParameters>();
  auto difficulty = parameters && parameters->expDungeon ? parameters->expDungeon->getDifficulty(difficulty_) : nullptr;
  int power = difficulty ? difficulty->recommendedBattlePower : 0;
  if (auto boss = field->getBoss()) {
    if (auto row = Data::GetChrData(boss->race())) GUIHelper::setSprite(bossPortrait, row->model().chricon);
    if (tmp_bossname) tmp_bossname->setText(MonsterDescTool::BuildName(boss->race()));
    if (tmp_bossdesc) tmp_bossdesc->setText(MonsterDescTool::BuildDesc(boss->race()));
    GUIHelper::setInt(tmp_battlePower, power);
    auto spawn = boss->spawnInfoData();
    if (tmp_bosslv) tmp_bosslv->setText(levelText(spawn ? spawn->level : 0));
  }
  if (auto team = Session::getTeamInfo(); team && tmp_dangerLevel)
    tmp_dangerLevel->setText(FieldDescTool::buildDangerLevel(power, team->getBattlePower()));
  RewardWidget::Set(Data::table<FieldRewardTable>()->GetCommonReward(field->id, difficulty_), rewardIcon,
                    tmp_rewardName, tmp_rewardText);
  SceneHelper::setActive(Btn_GameStart, true);
  showDifficultyDots(areaDots, difficulty_);
}

bool DailyDungeonBattleWidget::isOwn(const FieldData& field) const {
  return dynamic_cast<const DailyDungeonData*>(&field);
}
bool DatingDungeonBattleWidget::isOwn(const FieldData& field) const {
  return dynamic_cast<const DatingDungeonData*>(&field);
}

void DailyDungeonBattleWidget::StartBattle() {
  if (!starting_ || starting_->done()) starting_ = DailyDungeonBattleSceneParam::GoToBattle(dungeonId_, difficulty_);
}
void DailyDungeonBattleWidget::StartBattleForOtherDayFinished() {
  MessageWindow::ShowOk("dailydungeonotherdayfinished");
}
void DailyDungeonBattleWidget::OnResetTickets() { MessageWindow::ShowYesNo("notenoughtickets", {}); }
Routine DailyDungeonBattleWidget::refresh() {
  while (true) {
    InvalidateNow();
    co_await seconds(1);
  }
}

// --- DayDungeonWindow

static std::string nameOf(DayOfWeek day) { return "Tab_" + std::string(toText(day)); }

void DayDungeonWindow::addDays(Node& node) {
  BattleWindow::plain(node);
  auto& window = *node.get<DayDungeonWindow>();
  for (auto day : PeriodOfDay::EveryDay) window.stageBtns.add(addPlain<TabMenu>(node, nameOf(day)));
  skipPlainFields(node, {"tmp_title", "Btn_RewardInfo", "difficultGrid", "rule"});
}

void DayDungeonWindow::Show(bool show) {
  if (!stages_) {
    stages_ = TabMenuGroup::create(stageBtns);
    stages_->OnTabChanged.add(*this, [](DayDungeonWindow& self, TabMenu& tab) { self.OnStageSelected(tab); });
  }
  if (selectedDifficulty_ < 0) selectDifficulty(0);
  auto today = show ? nameOf(TimeUtil::getSecsOfDay().second) : "";
  if (auto tab = stageBtns.getIf([&](auto& day) { return day && day->node().name == today; })) {
    stages_->setSelected(tab);
    OnStageSelected(*tab);
  }
  redraw();
  BattleWindow::Show(show);
}

void DayDungeonWindow::OnStageSelected(TabMenu& tab) {
  auto day = std::ranges::find(PeriodOfDay::EveryDay, tab.node().name, nameOf);
  auto field = day != std::end(PeriodOfDay::EveryDay) ? stageOf(*day) : nullptr;
  if (field) stage_ = field->id;
  redraw();
}

void DayDungeonWindow::selectDifficulty(int difficulty) {
  selectedDifficulty_ = difficulty;
  redraw();
}

void DayDungeonWindow::redraw() {
  if (auto widget = panel()) widget->Set(stage_, selectedDifficulty_);
  Invalidate();
}

void DayDungeonWindow::selectStage(const Text& fieldId) {
  Invalidate();
  if (stageSelected) stageSelected(fieldId);
}
void DayDungeonWindow::SelectField(Ptr<const FieldData> field) {
  if (field) selectStage(field->id);
}

void DayDungeonWindow::DoInvalidate() {
  setRule(stage_);
  auto widget = panel();
  if (!widget) return;
  widget->InvalidateNow();
  if (auto field = Data::row<FieldTable>(stage_))
    InvalidateContentStatus(field->GetContentType(), stage_, nullptr, widget->tmp_remainTicket, empty);
}

// Moves the start button from the widget to the window, where other lobbies have it.
template <class Widget>
static void addDungeon(Node& node, Live<Widget>& widget) {
  widget = addPlain<Widget>(node, "battleWidget");
  widget->Btn_GameStart->node().setParent(&node, false);
}

void DailyDungeonWindow::plain(Node& node) {
  addDays(node);
  addDungeon(node, node.get<DailyDungeonWindow>()->battleWidget);
}
Live<DayDungeonBattleWidget> DailyDungeonWindow::panel() const { return battleWidget; }
Ptr<const FieldData> DailyDungeonWindow::stageOf(DayOfWeek day) const {
  return Data::table<FieldTable>()->findDailyDungeonByDay(day);
}

void DatingDungeonWindow::plain(Node& node) {
  addDays(node);
  addDungeon(node, node.get<DatingDungeonWindow>()->battleWidget);
}
Live<DayDungeonBattleWidget> DatingDungeonWindow::panel() const { return battleWidget; }
Ptr<const FieldData> DatingDungeonWindow::stageOf(DayOfWeek) const {
  auto& all = Data::table<FieldTable>()->datingDungeons;
  return all.isEmpty() ? nullptr : Ptr<const FieldData>(all.first().get());
}

}  // namespace Kelvo
