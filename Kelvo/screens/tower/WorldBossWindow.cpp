/*
 * Lets the player choose a world boss, see its rule, places and rewards, and ask the server for
 * entry. A tap on a row reaches `OnSelectedTimeStage` through the provider's callback, which
 * stores the index and redraws. The redraw looks up the boss at that index and goes on only if it
 * differs from `selected_`. Between redraws a routine keeps the places and the opening state up to
 * date.
 */
#include "Kelvo/screens/tower/WorldBossWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"
#include "Kelvo/screens/tower/BattleStatusTimes.h"
#include "Kelvo/screens/tower/WorldBosses.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(WorldBossTimeStage, WorldBossWindow)

static void sayLocked() { Toast::ShowMsg(Toast::Key("contents.locked.develop")); }

// --- WorldBossTimeStage

void WorldBossTimeStage::plain(Node& node) {
  auto row = DungeonStages::plainTwoLines(node);
  bossName = row.name;
  openTime = row.right;
  bossImg = row.picture;
  selected = row.selected;
  bosslock = PlainParts::addPlate(node, "locked", {0, 0, 0, 0.4f}).node();
}

void WorldBossTimeStage::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &WorldBossTimeStage::OnClick);
}

void WorldBossTimeStage::Set(Ref<const WorldBossData> data, int idx, bool isSelected, Callback<int> callback) {
  // `data` is empty after the move, so the lines below must use `data_`.
  data_ = std::move(data);
  index_ = idx;
  callback_ = std::move(callback);
  if (bossName) bossName->setText(WorldBosses::titleOf(data_->id, WorldBosses::raceOf(*data_)));
  // A boss without listed hours gets the text for "always" instead of a time.
  if (openTime)
    openTime->setText(BattleStatusTimes::hoursOf(data_->id) ? WorldBosses::openTime(*data_)
                                                            : LocalStringMgr::getString("WorldBossWindow", "always"));
  WorldBosses::showPicture(*data_, bossImg);
  SceneHelper::setActive(selected, isSelected);
  SceneHelper::setActive(bosslock, WorldBosses::isLocked(data_->id));
}

void WorldBossTimeStage::OnClick() {
  if (!data_) return;
  // The message doesn't end the tap: the boss is still selected, and only `EnterPlay` refuses it.
  if (WorldBosses::isLocked(data_->id)) sayLocked();
  if (callback_) callback_(index_);
}

void WorldBossWindow::TimeStageProvider::Set(int idx, Node& cell) {
  // An index outside the list is logged and leaves the cell as it was.
  if (!sortedDatas.has(idx)) return Logger::error(format("idx is invalid, idx:{0}", idx));
  if (auto stage = cell.get<WorldBossTimeStage>()) stage->Set(sortedDatas[idx], idx, idx == index, OnSelected);
}

// --- WorldBossWindow

void WorldBossWindow::plain(Node& node) {
  BattleWindow::plain(node);
  PlainParts::localize(addPlain<Label>(node, "title"), "windownames", "worldbosswindow");
  m_stateOfUserAllowed = addPlain<Label>(node, "state");
  m_countOfUserAllowed = PlainParts::addLocalizedText(node, "WorldBossWindow", "places");
  m_viewReward = addPlain<Button>(node, "Btn_Rewards");
  m_enterPlay = addPlain<Button>(node, "Btn_Enter");
  skipPlainFields(node, {"tmp_title", "Btn_RewardInfo", "imgWindowBg"});
}

void WorldBossWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(m_viewReward, *this, &WorldBossWindow::OnViewReward);
  GUIHelper::AddButtonHandler(m_enterPlay, *this, &WorldBossWindow::OnEnterPlay);
  stages_ = make<TimeStageProvider>();
  // The grid receives the provider too, so the callback is bound to the life of this window.
  stages_->OnSelected = whileAlive(*this, &WorldBossWindow::OnSelectedTimeStage);
  if (m_timeStageGrid) m_timeStageGrid->needCell<WorldBossTimeStage>();
}

void WorldBossWindow::Show(bool show) {
  // Forgetting the boss makes the next redraw count as a change. Otherwise a reopened window would
  // keep its old contents, as `DoInvalidate` stops at an unchanged boss.
  selected_ = nullptr;
  selectedIndex_ = -1;
  if (show && rewardInfo) rewardInfo->Show(false);
  GUIHelper::setNativeSizeWithScale(imgWindowBg, false);
  BattleWindow::Show(show);
}

void WorldBossWindow::OnSelectedTimeStage(int index) {
  selectedIndex_ = index;
  DoInvalidate();
}

// Returns whether another boss was selected.
bool WorldBossWindow::ApplySelectedTimeStage() {
  // -1 means that nothing has been chosen since the window was last shown or hidden, and then the
  // first boss is taken.
  if (selectedIndex_ == -1) selectedIndex_ = 0;
  auto before = std::exchange(selected_, stages_->sortedDatas.get(selectedIndex_));
  return selected_ && selected_ != before;
}

void WorldBossWindow::DoInvalidate() {
  // The list is renewed before the selection is applied, because the index refers to it. Without a
  // boss `selected_` is null, and the redraw ends here.
  stages_->sortedDatas = WorldBosses::all();
  if (!ApplySelectedTimeStage()) return;
  setRule(selected_->id);
  // Must be set before the grid gets the data, since each cell compares its own index with this
  // one to mark the selected boss.
  stages_->index = selectedIndex_;
  if (m_timeStageGrid) m_timeStageGrid->SetData(stages_);
  // The routine has no end of its own, so starting it on each redraw would leave several running
  // side by side. It is started again only if the former one is done.
  if (!updating_ || updating_->done()) updating_ = start(UpdateUserAllowed());
  showRewards();
  BattleWindow::DoInvalidate();
}

// Reads `selected_` anew in each round, so it follows a change of boss without a restart, and
// notices when the opening hours begin or end while nothing is redrawn.
Routine WorldBossWindow::UpdateUserAllowed() {
  while (true) {
    if (selected_) GUIHelper::setFormat(m_countOfUserAllowed, {selected_->maxUserPerInstance()});
    if (m_stateOfUserAllowed) {
      bool isOpen = selected_ && WorldBosses::isOpen(*selected_);
      m_stateOfUserAllowed->setText(LocalStringMgr::getString("WorldBossWindow", isOpen ? "entering" : "waiting"));
    }
    co_await seconds(0.1f);
  }
}

void WorldBossWindow::OnEnterPlay() {
  if (selected_) EnterPlay(selected_->id);
}

void WorldBossWindow::EnterPlay(const Text& fieldId) {
  // Needed here because locked bosses can be selected. No request is sent for them.
  if (WorldBosses::isLocked(fieldId)) return sayLocked();
  auto request = make<WorldBoss_Enter>();
  request->dungeonIndex = selectedIndex_;
  request->dungeonId = fieldId;
  // Success needs no action in this reply. A failure shows a message for its result code, with the
  // guild level required by the field, or 0 if the field isn't in the table.
  requestOnce(*this, request, [fieldId](WorldBossWindow&, WorldBoss_Enter::Result& reply) {
    if (reply.resultCode == WorldBoss_Enter::ResultCode::Success) return;
    auto info = Data::row<FieldInfoTable>(fieldId);
    Toast::ShowMsg(
        Toast::KeyWithParam2("worldboss_enter_failed", toText(reply.resultCode), {info ? info->reqGuildLevel : 0}));
  });
}

void WorldBossWindow::OnViewReward() {
  if (rewardInfo) rewardInfo->Toggle();
  // Fills the panel directly, because a redraw would stop at the unchanged boss and never reach
  // the rewards.
  showRewards();
}

void WorldBossWindow::showRewards() {
  if (!selected_ || !rewardInfo) return;
  // Gathers the rewards of all rows for this field into one list, so the panel is set once.
  List<Text> ids = empty;
  for (auto& reward : Data::table<FieldRewardTable>()->GetFieldRewards(selected_->id))
    DungeonStages::addRewards(ids, {reward->id});
  rewardInfo->Set(WorldBosses::nameOf(*selected_), ids);
}

}  // namespace Kelvo
