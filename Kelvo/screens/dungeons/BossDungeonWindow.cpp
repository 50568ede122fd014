/*
 * Lobby for the boss dungeon of the current day, with its cells and a separate window that lists
 * all boss dungeons. DoInvalidate is the centre: it looks up the day's stage, fills the labels and
 * the difficulty grid, and lets the base class set the state of the two enter buttons. Choosing a
 * difficulty saves it and requests a redraw. Creating and joining share enter(), which sends the
 * stage and difficulty and opens the room from the reply.
 */
#include "Kelvo/screens/dungeons/BossDungeonWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/screens/dungeons/DungeonDifficulties.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"
#include "Kelvo/screens/rooms/EnterRoom.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(BossDungeonStage, BossDungeonDifficulty, BossDungeonWindow, BossDungeonStageListWindow)

using SceneHelper::setActive;

static constexpr auto content = ContentType::Battle_BossDungeon;

// --- cells

void BossDungeonStage::plain(Node& node) {
  auto row = DungeonStages::plainRow(node);
  tmp_title = row.name;
  img = row.picture;
  selected = row.selected;
}

void BossDungeonStage::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](BossDungeonStage& self) {
    if (self.callback) self.callback(self);
  });
}

// `stage` must not be null, since it is dereferenced for the picture.
void BossDungeonStage::Set(Ptr<const BossDungeonData> stage, bool isSelected) {
  data = stage;
  DungeonStages::showPicture(*stage, tmp_title, img);
  setActive(selected, isSelected);
}

void BossDungeonDifficulty::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](BossDungeonDifficulty& self) {
    if (self.callback) self.callback(self);
  });
}

// `idx` picks everything in the cell: 2 shows the string "2" of "difficulties", the level
// limitLevels.get(2) and the dots for 2. It is kept in `difficulty`, where the callback can read
// it.
void BossDungeonDifficulty::Set(const BossDungeonData& data, int idx, bool isSelected) {
  difficulty = idx;
  if (tmp_title) tmp_title->setText(LocalStringMgr::getString("difficulties", std::to_string(idx)));
  GUIHelper::setInt(tmp_limitLevel, data.limitLevels.get(idx));
  showDifficultyDots(areaDots, idx);
  setActive(selected, isSelected);
}

// --- BossDungeonWindow

void BossDungeonWindow::plain(Node& node) {
  BattleWindow::plain(node);
  title = addPlain<Label>(node, "title");
  remainTime = addPlain<Label>(node, "open_time");
  // The label stands in for the parent of the opening hours, so the base class hides the text
  // itself when it hides `hours`.
  hours = remainTime->node();
  remainTickets = addPlain<Label>(node, "ticket_count");
  levelGrid = addPlain<SmartGrid>(node, "levels");
  m_viewReward = addPlain<Button>(node, "Btn_Rewards");
  Btn_Create = addPlain<Button>(node, "Btn_OpenARoom");
  Btn_Join = addPlain<Button>(node, "Btn_FindPlayers");
  // These fields stay unset in the plain window, which is why the methods below test them before
  // use. `title` shows the names of field and boss together instead.
  skipPlainFields(node, {"tmp_title", "Btn_RewardInfo", "stage", "fieldName", "bossName"});
}

void BossDungeonWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Create, *this, &BossDungeonWindow::OnCreate);
  GUIHelper::AddButtonHandler(Btn_Join, *this, &BossDungeonWindow::OnJoin);
  if (m_viewReward) GUIHelper::AddButtonHandler(m_viewReward, *this, &BossDungeonWindow::OnViewReward);
  // DoInvalidate writes to the provider without a null check, so it has to exist before the first
  // redraw.
  limitLevelProvider_ = make<LimitLevelProvider>();
  limitLevelProvider_->OnSelected = whileAlive(*this, &BossDungeonWindow::OnLevelSelected);
  if (levelGrid) levelGrid->needCell<BossDungeonLevel>();
}

void BossDungeonWindow::Show(bool show) {
  if (show) {
    // Read before the base class shows the window, so that a redraw caused by showing it already
    // uses the saved difficulty.
    selectedDifficulty_ = ClientSaveData::BossDungeonDifficulty.get();
    if (rewardInfo) rewardInfo->Show(false);
  }
  BattleWindow::Show(show);
}

void BossDungeonWindow::OnStageSelected(const BossDungeonData& stage) {
  setRule(stage.id);
  Invalidate();
}

void BossDungeonWindow::OnLevelSelected(int idx) {
  ClientSaveData::BossDungeonDifficulty.set(idx);
  selectedDifficulty_ = idx;
  Invalidate();
}

void BossDungeonWindow::DoInvalidate() {
  // `second` is the other half of the pair, the day, and not a number of seconds. Looking the
  // stage up on each redraw lets the lobby move on to the next boss when the day changes.
  selectedStage_ = Data::table<FieldTable>()->GetBossDungeonOfDayOfWeek(TimeUtil::getSecsOfDay().second);
  // Null on a day without a boss. enter() and showRewards() test for the same null.
  if (!selectedStage_) return;
  if (stage) stage->Set(selectedStage_, false);
  setRule(selectedStage_->id);
  auto boss = selectedStage_->getBoss();
  auto name = FieldDescTool::buildFieldName(selectedStage_->id);
  auto bossText = boss ? MonsterDescTool::BuildName(boss->race()) : Text("<null>");
  if (fieldName) fieldName->setText(name);
  if (bossName) bossName->setText(bossText);
  if (title) title->setText(format("{0} - {1}", name, bossText));
  // The provider gets its stage and difficulty before it is handed to the grid.
  limitLevelProvider_->stage = selectedStage_;
  limitLevelProvider_->difficulty = selectedDifficulty_;
  if (levelGrid) levelGrid->SetData(limitLevelProvider_);
  if (auto parameters = Data::table<GameParameters>())
    GUIHelper::setFormat(maxMemberCount, {parameters->dungeonMaxMember});
  InvalidateContentStatus(content, selectedStage_->id, remainTime, remainTickets, {Btn_Join, Btn_Create});
  showRewards();
  BattleWindow::DoInvalidate();
}

// --- entering a room

template <class M>
void BossDungeonWindow::enter(const Ref<M>& request) {
  // Works for any request with the fields `dungeonId` and `difficulty`. As both buttons share
  // requestOnce, creating and joining can't wait for a reply at the same time.
  if (!selectedStage_ || ContentsLockManager::isBattleLocked(content)) return;
  request->dungeonId = selectedStage_->id;
  request->difficulty = selectedDifficulty_;
  // Both kinds of request must deliver this result type. The lambda holds the request itself, so
  // the room opens with the dungeon id that was sent, even if selectedStage_ has changed in the
  // meantime.
  requestOnce(*this, request, [request](BossDungeonWindow&, DungeonQueue_Enqueue::Result& reply) {
    EnterRoom(reply, request->dungeonId);
  });
}

void BossDungeonWindow::OnCreate() { enter(make<DungeonRoomCreate>()); }
void BossDungeonWindow::OnJoin() { enter(make<DungeonQueue_Enqueue>()); }

void BossDungeonWindow::OnViewReward() {
  if (rewardInfo) rewardInfo->Toggle();
  showRewards();
}

void BossDungeonWindow::showRewards() {
  if (!selectedStage_ || !rewardInfo) return;
  auto reward = Data::table<FieldRewardTable>()->GetCommonReward(selectedStage_->id, selectedDifficulty_);
  auto boss = selectedStage_->getBoss();
  // Without a reward row the list stays empty, and without a boss the name does. The panel is set
  // anyway, so that it doesn't keep the contents of another difficulty.
  List<Text> rewards = empty;
  if (reward) rewards.add(reward->id);
  rewardInfo->Set(boss ? MonsterDescTool::BuildName(boss->race()) : Text(""), rewards);
}

// --- BossDungeonStageListWindow

void BossDungeonStageListWindow::Show(bool show) {
  auto& stages = Data::table<FieldTable>()->bossDungeons;
  if (show && stageList) {
    stageList->show<BossDungeonStage>(*this, stages, [](BossDungeonStageListWindow& self, auto& data, auto& stage) {
      // Compares addresses, so `selected` has to point at an entry of this same table.
      stage.Set(data.get(), self.selected.get() == data.get());
      stage.callback = whileAlive(self, [data](BossDungeonStageListWindow& self) { self.OnStageSelected(data.get()); });
    });
    stageList->setPos(0);
  }
  // The first stage is chosen only if nothing is selected yet; showing the window again keeps the
  // earlier choice.
  if (show && !selected && !stages.isEmpty()) OnStageSelected(stages.first().get());
  WidgetWindow::Show(show);
}

void BossDungeonStageListWindow::OnStageSelected(Ptr<const BossDungeonData> stage) {
  // Set before the refresh, because the cells compare themselves with it when they are filled
  // again.
  selected = stage;
  if (OnSelected) OnSelected(stage);
  if (stageList) stageList->Refresh(true);
}

}  // namespace Kelvo
