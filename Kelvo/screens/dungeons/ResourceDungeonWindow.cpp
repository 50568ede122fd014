#include "Kelvo/screens/dungeons/ResourceDungeonWindow.h"

#include <cmath>

#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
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
  auto& stage = *node.get<ResourceDungeonStage>();
  auto row = DungeonStages::plainRow(node);
  stage.tmp_title = row.name;
  stage.img = row.picture;
  stage.selected = row.selected;
}

void ResourceDungeonStage::Set(const ResourceDungeonData& data, bool isSelected) {
  DungeonStages::showPicture(data, tmp_title, img);
  SceneHelper::setActive(selected, isSelected);
}

void ResourceDungeonWindow::plain(Node& node) {
  BattleWindow::plain(node);
  auto& window = *node.get<ResourceDungeonWindow>();
  window.dungeonName = addPlain<Label>(node, "title");
  window.dungeonStatus = addPlain<Label>(node, "crowd_level");
  window.dungeonQueueTicket = addPlain<Label>(node, "queue_count");
  window.remainTime = addPlain<Label>(node, "remaining_time");
  window.tmp_remain_moreTimeItem = addPlain<Label>(node, "purchase_count");
  window.btnMoreTime = addPlain<Button>(node, "Btn_MoreTime");
  window.m_viewReward = addPlain<Button>(node, "Btn_Rewards");
  for (auto [text, field] : {std::pair("You are in the queue.", &window.waiting), {"It starts.", &window.starting}}) {
    auto& label = addPlain<Label>(node, "state");
    label.setText(text);
    label.colour = look.title;
    *field = label.node();
  }
  window.tmp_startCount = addPlain<Label>(*window.starting, "tmp_startCount");
  leaveOutPlain(node,
                {"Btn_RewardInfo", "Btn_Close", "tmp_title", "startCountImg", "contentsBtns", "widgetFadeInEffects"});
}

void ResourceDungeonWindow::onWake() {
  BattleWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Start, *this, &ResourceDungeonWindow::OnStart);
  GUIHelper::AddButtonHandler(Btn_Leave, *this, &ResourceDungeonWindow::OnLeave);
  GUIHelper::AddButtonHandler(btnMoreTime, *this, [](ResourceDungeonWindow& self) {
    BuyTickets::Ask(content, Callback<>(self, &ResourceDungeonWindow::InvalidateNow));
  });
  GUIHelper::AddButtonHandler(m_viewReward, *this, &ResourceDungeonWindow::OnViewReward);
}

void ResourceDungeonWindow::Show(bool show) {
  if (counting_) stop(std::exchange(counting_, nullptr));
  auto client = GameClient::Instance();
  if (client) client->removeReceiveFilter(*this);
  if (show) {
    if (client) client->addReceiveFilter(*this);
    state_ = State::None;
    dungeonParticipants_ = -1;
    queueTicketNumber_ = 0;
    auto& dungeons = Data::table<FieldTable>()->resourceDungeons;
    if (auto first = DungeonStages::pick<ResourceDungeonData>(ClientSaveData::ResourceDungeonSelected.get(), dungeons))
      OnSelect(first);
    DungeonStages::fill<ResourceDungeonStage>(*this, stageList, dungeons);
    if (rewardInfo) rewardInfo->Show(false);
  }
  BattleWindow::Show(show);
}

void ResourceDungeonWindow::OnSelect(Ptr<const ResourceDungeonData> data) {
  selected_ = data;
  ClientSaveData::ResourceDungeonSelected.set(data->id);
  Invalidate();
  askStatus();
}

void ResourceDungeonWindow::askStatus() {
  auto request = make<ResourceDungeon_GetStatus>();
  request->dungeonId = selected_->id;
  NetMsgExtension::RequestWithLock(request, *this, [asked = selected_](ResourceDungeonWindow& self, auto& reply) {
    if (self.gone() || self.selected_ != asked) return;
    self.dungeonParticipants_ = reply.playingCount;
    self.queueTicketNumber_ = reply.waitingCount;
    self.Invalidate();
  });
}

void ResourceDungeonWindow::SelectField(Ptr<const FieldData> data) {
  auto dungeon = DungeonStages::as<ResourceDungeonData>(data);
  if (!dungeon) return;
  selected_ = dungeon;
  InvalidateNow();
}

void ResourceDungeonWindow::DoInvalidate() {
  if (!selected_) return;
  if (stageList) stageList->Refresh(true);
  SceneHelper::setActive(waiting, state_ == State::Waiting);
  SceneHelper::setActive(starting, state_ == State::Starting);
  if (state_ == State::Starting) showCount();
  if (dungeonName) dungeonName->setText(FieldDescTool::buildFieldName(selected_->id));
  if (dungeonStatus) dungeonStatus->setText(FieldDescTool::buildResourceDungeonStatus(dungeonParticipants_));
  GUIHelper::setFormat(dungeonQueueTicket, {queueTicketNumber_});
  setRule(selected_->id);
  SceneHelper::setActive(Btn_Start, state_ == State::None);
  SceneHelper::setActive(Btn_Close, state_ != State::None);
  InvalidateContentStatus(content, selected_->id, remainTime, remainTime, {Btn_Start});
  BuyTickets::ShowRemaining(tmp_remain_moreTimeItem, content);
  DungeonStages::redrawCharacter();
  BattleWindow::DoInvalidate();
}

void ResourceDungeonWindow::showCount() {
  int count = toInt(std::ceil(TimeUtil::GetRemainSeconds(startTime_)));
  if (std::exchange(saveStartingCount_, count) == count || count < 1) return;
  if (tmp_startCount) tmp_startCount->setText(format("{0}", count));
  if (startCountImg && startCountSprites.has(count - 1)) startCountImg->setSprite(startCountSprites[count - 1]);
}

// --- the queue

void ResourceDungeonWindow::OnStart() {
  if (!selected_ || isLocked(content)) return;
  auto request = make<ResourceDungeon_StartBattle>();
  request->dungeonId = selected_->id;
  askOnce(*this, request);  // OnMsg sees the answer
}

void ResourceDungeonWindow::OnMsg(const Ref<NetMsgResult>& message) {
  if (auto start = message.as<ResourceDungeon_StartingNotify>()) setStarting(start->startTime);
  if (auto place = message.as<ResourceDungeon_StartBattle::Result>()) setWaiting(place->reservationNumber);
}

void ResourceDungeonWindow::setWaiting(int reservationNumber) {
  state_ = State::Waiting;
  queueTicketNumber_ = reservationNumber;
  Invalidate();
}

void ResourceDungeonWindow::setStarting(int64_t startTime) {
  state_ = State::Starting;
  startTime_ = startTime;
  Invalidate();
  if (counting_) stop(counting_);
  counting_ = start(redrawEachSecond());
}

Routine ResourceDungeonWindow::redrawEachSecond() {
  while (true) {
    co_await seconds(1);
    Invalidate();
  }
}

void ResourceDungeonWindow::OnLeave() {
  if (state_ != State::None) DoLeave();
}

void ResourceDungeonWindow::DoLeave() {
  askOnce(*this, make<ResourceDungeon_Leave>(), [](ResourceDungeonWindow& self, auto&) {
    self.state_ = State::None;
    self.Invalidate();
  });
}

bool ResourceDungeonWindow::Close() {
  if (state_ == State::None) return BattleWindow::Close();
  DoLeave();
  return false;
}

void ResourceDungeonWindow::OnViewReward() {
  if (!selected_ || !rewardInfo) return;
  List<Text> rewards = empty;
  for (auto& point : selected_->npcs)
    if (point->npcType == NpcType::Resource || point->npcType == NpcType::ResourceSpawnArea)
      if (auto resource = Data::row<ResourceTable>(point->resourceId))
        DungeonStages::addRewards(rewards, {resource->reward});
  rewardInfo->Toggle(FieldDescTool::buildFieldName(selected_->id), rewards);
}

}  // namespace Kelvo
