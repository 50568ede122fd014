/*
 * Shows the lobby of the experience dungeon and starts its battle. Show() picks a difficulty and
 * fills the list, and each row's button leads to OnStageSelected(), which only stores the choice
 * and asks for a redraw. DoInvalidate() then draws the details of the field that dungeon() finds
 * by the difficulty's idx. OnStart() uses the same lookup, so what is drawn and what is started
 * both depend on selectedDifficulty_.
 */
#include "Kelvo/screens/dungeons/ExpDungeonWindow.h"

#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/DungeonModes.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/screens/dungeons/BuyTickets.h"
#include "Kelvo/screens/dungeons/DungeonDifficulties.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {

RECORDS(ExpDungeonStage, ExpDungeonWindow)

static constexpr auto content = ContentType::Battle_ExpDungeon;

static Ref<const ExpDungeonParameters> parameters() {
  auto all = Data::table<GameParameters>();
  return all ? all->expDungeon : nullptr;
}

// A dot for each difficulty.
static List<Live<Image>> addDots(Node& node, const Vector2& share, const Vector2& pos) {
  // Each dot starts 18 after the one before and is 12 wide, which leaves gaps of 6. All five take
  // 4 * 18 + 12 = 84.
  constexpr float size = 12, step = 18;
  List<Live<Image>> dots;
  for (int i = 0; i < 5; ++i) {
    auto& dot = PlainParts::addPicture(node, "dot", {}, {size, size}, {1, 1, 1, 1}, size / 2);
    PlainParts::pin(dot.node(), share, pos + Vector2(step * float(i), 0));
    dots.add(dot);
  }
  return dots;
}

void ExpDungeonStage::plain(Node& node) {
  auto row = DungeonStages::plainRow(node);
  row.picture->node().setActive(false);
  tmp_title = row.name;
  over = row.selected;
  areaDots = addDots(node, {0, 0.5f}, {look.gap, 0});
  PlainParts::stretch(row.name->node(), {0, 0}, {1, 1}, {110, 0}, {look.gap, 0});
  skipPlainFields(node, {"tmp_limitLevel"});
}

// idx is both the key of the name and the value for the dots: idx 3 looks up "3" in
// "difficulties", so a new difficulty needs a string there.
void ExpDungeonStage::Set(const Ref<const DungeonDifficulty>& difficulty, bool isSelected) {
  SceneHelper::setActive(over, isSelected);
  if (tmp_title) tmp_title->setText(LocalStringMgr::getString("difficulties", std::to_string(difficulty->idx)));
  showDifficultyDots(areaDots, difficulty->idx);
}

void ExpDungeonWindow::plain(Node& node) {
  BattleWindow::plain(node);
  tmp_desc = addPlain<Label>(node, "text");
  tmp_rewardText = addPlain<Label>(node, "reward");
  tmp_rewardText->side = TextSide::Right;  // its caption is on the left
  tmp_battlePower = addPlain<Label>(node, "recommended_power");
  // Icon and name would repeat the reward's text.
  skipPlainFields(node, {"Btn_RewardInfo", "areaDots", "rewardIcon", "tmp_rewardName"});
}

void ExpDungeonWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Start, *this, &ExpDungeonWindow::OnStart);
  GUIHelper::AddButtonHandler(Btn_ResetTickets, *this, &ExpDungeonWindow::OnResetTickets);
}

void ExpDungeonWindow::Show(bool show) {
  // Forgets the last start, so a handle from an earlier visit can't hold back OnStart().
  starting_ = nullptr;
  if (auto all = show ? parameters() : nullptr) {
    // The saved difficulty counts only while nothing is selected. A window shown again keeps its
    // choice, even one that was never started and so never saved.
    if (!selectedDifficulty_) selectedDifficulty_ = all->getDifficulty(ClientSaveData::ExpDungeonDifficulty.get());
    if (stageList)
      stageList->show<ExpDungeonStage>(
          *this, all->difficuties, [](ExpDungeonWindow& self, auto& difficulty, auto& stage) {
            // Reads the selection through self each time the callback runs, so a row drawn after
            // OnStageSelected() gets the new highlight.
            stage.Set(difficulty, self.selectedDifficulty_ == difficulty);
            GUIHelper::SetButtonHandler(Live<Node>(stage.node()), self,
                                        [difficulty](ExpDungeonWindow& self) { self.OnStageSelected(difficulty); });
          });
  }
  BattleWindow::Show(show);
}

void ExpDungeonWindow::OnStageSelected(const Ref<const DungeonDifficulty>& difficulty) {
  selectedDifficulty_ = difficulty;
  Invalidate();
}

// Also null before a difficulty is selected or without the field table. Any other result therefore
// proves that selectedDifficulty_ is set, and DoInvalidate() and OnStart() rely on this when they
// read it without a check.
Ptr<const ExpDungeonData> ExpDungeonWindow::dungeon() const {
  auto fields = Data::table<FieldTable>();
  return fields && selectedDifficulty_ ? fields->expDungeons.get(selectedDifficulty_->idx).get() : nullptr;
}

void ExpDungeonWindow::DoInvalidate() {
  auto field = dungeon();
  // Without a field nothing is redrawn, not even the base class's part, and the earlier texts
  // stay.
  if (!field) return;
  if (stageList) stageList->Refresh(true);
  auto rewards = Data::table<FieldRewardTable>();
  RewardWidget::Set(rewards ? rewards->GetCommonReward(field->id, 0) : nullptr, rewardIcon, tmp_rewardName,
                    tmp_rewardText);
  setTitle(field->id);
  setRule(field->id);
  if (tmp_desc) tmp_desc->setText(FieldDescTool::buildFieldDesc(field->id));
  GUIHelper::setInt(tmp_battlePower, selectedDifficulty_->recommendedBattlePower);
  showDifficultyDots(areaDots, selectedDifficulty_->idx);
  // The limit comes from the first area alone. A field without areas leaves the label as it was.
  if (tmp_limitTime && !field->areas.isEmpty())
    tmp_limitTime->setText(
        TimeStringUtil::GetTimeString(field->areas.first()->limittime, TimeStringUtil::fmtStr().plain));
  BattleWindow::DoInvalidate();
}

void ExpDungeonWindow::OnStart() {
  auto field = dungeon();
  // A second press is ignored while the first start is still running. Once that is done, a new one
  // is allowed.
  if (!field || (starting_ && !starting_->done())) return;
  // Saved before the scene changes, so that a new window finds it: after idx 3, its Show() asks
  // for getDifficulty(3).
  ClientSaveData::ExpDungeonDifficulty.set(selectedDifficulty_->idx);
  starting_ = ExpDungeonBattleSceneParam::GoToBattle(field->id, selectedDifficulty_->idx);
}

// The server deducts the price, and the reply updates the points. The toast confirms the purchase, since the window
// doesn't show the remaining time.
void ExpDungeonWindow::OnResetTickets() {
  MessageWindow::ask("notenoughtickets", {parameters()->tickets->resetPrice},
                     [] { BuyTickets::buyNow(content, [] { Toast::ShowMsg(Toast::Key("store.buy_success")); }); });
}

}  // namespace Kelvo
