/*
 * Lets the player choose a resource dungeon, queue for it and preview its rewards. Everything
 * hangs on selected_: OnSelect() and SelectField() set it, and DoInvalidate() redraws the list,
 * the queue, the remaining purchases and the rewards from it. Starting only sends a request; the
 * queue moves on when OnMsg() receives a reservation number or a start time. The reward panel
 * ignores content while it is closed, so it has to be opened before it is filled.
 */
#include "Kelvo/screens/dungeons/ResourceDungeonWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/screens/dungeons/BuyTickets.h"
#include "Kelvo/screens/dungeons/DungeonStages.h"
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(ResourceDungeonStage, ResourceDungeonWindow)

static constexpr auto content = ContentType::Battle_ResourceDungeon;

void ResourceDungeonStage::plain(Node& node) {
  auto row = DungeonStages::plainRow(node);
  tmp_title = row.name;
  img = row.picture;
  selected = row.selected;
}

void ResourceDungeonStage::Set(const ResourceDungeonData& data, bool isSelected) {
  DungeonStages::showPicture(data, tmp_title, img);
  SceneHelper::setActive(selected, isSelected);
}

void ResourceDungeonWindow::plain(Node& node) {
  QueueWindow::plain(node);
  tmp_remain_moreTimeItem = addPlain<Label>(node, "purchase_count");
  btnMoreTime = addPlain<Button>(node, "Btn_MoreTime");
  m_viewReward = addPlain<Button>(node, "Btn_Rewards");
  skipPlainFields(node, {"Btn_Close"});
}

void ResourceDungeonWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Start, *this, &ResourceDungeonWindow::OnStart);
  GUIHelper::AddButtonHandler(Btn_Leave, *this, &ResourceDungeonWindow::OnLeave);
  GUIHelper::AddButtonHandler(btnMoreTime, *this, [](ResourceDungeonWindow& self) {
    BuyTickets::confirmAndBuy(content, Callback<>(self, &ResourceDungeonWindow::InvalidateNow));
  });
  GUIHelper::AddButtonHandler(m_viewReward, *this, &ResourceDungeonWindow::OnViewReward);
}

void ResourceDungeonWindow::Show(bool show) {
  if (show) {
    auto& dungeons = Data::table<FieldTable>()->resourceDungeons;
    // With no dungeon to choose, the result is null and OnSelect() is skipped, since that reads
    // the id at once.
    if (auto first = DungeonStages::rememberedOrFirst<ResourceDungeonData>(
            ClientSaveData::ResourceDungeonSelected.get(), dungeons))
      OnSelect(first);
    DungeonStages::fill<ResourceDungeonStage>(*this, stageList, dungeons);
    // Starts with the rewards closed at each opening, which also makes the panel forget the ids it
    // showed last.
    if (rewardInfo) rewardInfo->Show(false);
  }
  QueueWindow::Show(show);
}

void ResourceDungeonWindow::OnSelect(Ptr<const ResourceDungeonData> data) {
  selected_ = data;
  ClientSaveData::ResourceDungeonSelected.set(data->id);
  Invalidate();
  requestStatus<ResourceDungeon_GetStatus>(*this, selected_->id);
}

// Accepts a field of any kind and ignores what isn't a resource dungeon. Unlike OnSelect(), it
// neither saves the choice nor requests the status.
void ResourceDungeonWindow::SelectField(Ptr<const FieldData> data) {
  auto dungeon = DungeonStages::as<ResourceDungeonData>(data);
  if (!dungeon) return;
  selected_ = dungeon;
  InvalidateNow();
}

void ResourceDungeonWindow::DoInvalidate() {
  // A redraw can come before anything is selected, and the lines below read selected_.
  if (!selected_) return;
  if (stageList) stageList->Refresh(true);
  drawQueue(content, selected_->id);
  for (auto& button : {Btn_Close, Btn_Leave}) SceneHelper::setActive(button, state() != State::None);
  BuyTickets::ShowRemaining(tmp_remain_moreTimeItem, content);
  DungeonStages::refreshCharacterWindow();
  showRewards();
  BattleWindow::DoInvalidate();
}

// --- queue

void ResourceDungeonWindow::OnStart() {
  if (!selected_ || ContentsLockManager::isBattleLocked(content)) return;
  auto request = make<ResourceDungeon_StartBattle>();
  request->dungeonId = selected_->id;
  requestOnce(*this, request);  // OnMsg() handles the reply
}

void ResourceDungeonWindow::OnMsg(const Ref<NetMsgResult>& message) {
  // The reply to StartBattle only gives a place in the queue. The start time comes in a message of
  // its own.
  if (auto start = message.as<ResourceDungeon_StartingNotify>()) setStarting(start->startTime);
  if (auto place = message.as<ResourceDungeon_StartBattle::Result>()) setWaiting(place->reservationNumber);
}

void ResourceDungeonWindow::OnLeave() {
  if (state() != State::None) DoLeave();
}
void ResourceDungeonWindow::DoLeave() { leaveBy<ResourceDungeon_Leave>(*this); }

void ResourceDungeonWindow::OnViewReward() {
  // The order matters: Set() returns at once on an inactive panel, so filling it before the toggle
  // would open it without the current rewards.
  if (rewardInfo) rewardInfo->Toggle();
  showRewards();
}

void ResourceDungeonWindow::showRewards() {
  if (!selected_ || !rewardInfo) return;
  List<Text> rewards = empty;
  // Only resources and their spawn areas contribute rewards. Other NPCs are passed over, and so
  // are points whose resource has no row in the table.
  for (auto& point : selected_->npcs)
    if (point->npcType == NpcType::Resource || point->npcType == NpcType::ResourceSpawnArea)
      if (auto resource = Data::row<ResourceTable>(point->resourceId))
        DungeonStages::addRewards(rewards, {resource->reward});
  rewardInfo->Set(FieldDescTool::buildFieldName(selected_->id), rewards);
}

}  // namespace Kelvo
