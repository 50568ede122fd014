/*
 * Connects an NPC to the hero's quests, from its ring and HUD mark to visits, walks and chat
 * lines. updateQuest() goes through the given quests, places an NPC that exists for a quest, and
 * ends in setQuest(), which stores the state that clicks, the HUD and greetings read later. Walks
 * share one LobbyNpcMove in move_, so a further request resumes the walk that exists. Chat lines
 * share one balloon, and a new line is dropped while another is visible.
 */
#include "engine/play/ShowRandom.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "Kelvo/world/npcs/NpcChatBalloonTable.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/content/CombatantChatBalloonTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

// Quests decide whether an NPC is shown, where it is, and what it says.
namespace Kelvo {

void LobbyNpc::updateQuest(const List<Ref<QuestInfo>>& quests, const Text& fieldId, bool cheat) {
  if (!npcPoint_) return;
  // Each update starts from hidden, so the NPC disappears once no quest in the list fits it. The
  // display changes only on the next frame, so a Show() below causes no flicker.
  if (npcPoint_->isForQuest()) Hide();
  Ref<QuestInfo> found;
  for (auto& quest : quests) {
    auto task = quest->task();
    if (!task) continue;
    if (npcPoint_->isForQuest()) placeForQuest(*quest, cheat);
    // If several quests have their current task at this NPC, the last one in the list wins.
    if (task->fieldId == fieldId && task->npcId == npcPoint_->id) found = quest;
  }
  setQuest(bool(found), found && found->task()->type == QuestTaskType::Reward, found);
}

void LobbyNpc::placeForQuest(const QuestInfo& quest, bool cheat) {
  if (npcPoint_->checkForQuest(quest.questId, quest.taskIdx)) Show();
  if (!setting_) return;
  auto parentSetting = setting_->parentNpc;
  if (shouldShow_ && parentSetting && parentSetting->npcPoint && WorldProxy::instance)
    if (auto parent = WorldProxy::instance->findNpc(parentSetting->npcPoint->id)) parent->showingChild = *this;
  // With cheat, even an NPC that stays hidden is put in its place.
  if (!shouldShow_ && !cheat) return;
  if (!setting_->npcPoint || setting_->npcPoint->pathPoints.isEmpty()) return;
  auto path = setting_->getPathPoints();
  if (HaveMoved(quest))
    setPos(npcPoint_->pos + path[path.size() - 1]);
  else if (cheat)
    setPos(npcPoint_->pos);
}

// Searches the completed tasks backwards, including earlier quests, for one in which the hero has escorted this NPC.
// Stops at the first task for which the NPC appears.
bool LobbyNpc::HaveMoved(const QuestInfo& quest) const {
  // Makes one comparable number of quest and task: quest 12, task 3 gives 1203. This works as long
  // as a task index stays below 100.
  auto order = [](int questId, int taskIdx) { return int64_t(questId) * 100 + taskIdx; };
  auto begin = order(npcPoint_->questId, npcPoint_->taskFrom);
  auto row = quest.data();
  // Starts with the task before the current one. At task 0, i is -1, and the search goes straight
  // to the preceding quest.
  for (int i = quest.taskIdx - 1; row; --i) {
    if (i < 0) {
      row = Data::row<QuestTable>(row->preQuest);
      if (!row) return false;
      i = row->tasks.size();  // --i then selects the last task
      if (order(row->id, i) < begin) return false;
      continue;
    }
    if (order(row->id, i) < begin) return false;
    auto task = row->getTask(i);
    if (!task || task->type != QuestTaskType::Follow) continue;
    if (task->npcId == npcPoint_->id || task->extraNpcs.contains(npcPoint_->id)) return true;
  }
  return false;
}

void LobbyNpc::setQuest(bool isForQuest, bool reward, Ref<QuestInfo> questForNpc) {
  if (npcPoint_->npcType == NpcType::Normal) {
    if (!isForQuest) {
      hideCircle();
    } else if (!showingChild) {
      showCircle("me");
      // Keeps PickedNPC(false) from hiding the ring.
      if (circle_) circle_->showAlways = true;
    }
  }
  isQuestNpc_ = isForQuest;
  isReward_ = reward;
  questForNpc_ = std::move(questForNpc);
  markQuest();
}

void LobbyNpc::markQuest() {
  if (!model_ || !hud_) return;
  if (isQuestNpc_) return hud_->setQuest(isReward_);
  hud_->clearQuest();
  if (NpcPointDataUtil::IsShop(npcPoint_->npcType)) hud_->Invalidate();  // shows the icon of the shop again
}

// --- visits by the hero

float LobbyNpc::startVisit(int questId, int taskIdx, bool isMain) {
  float length = 0;
  // For a visit that isn't the main one, only the model is told, and the duration is 0.
  if (isMain) {
    if (auto hero = WorldProxy::instance ? WorldProxy::instance->hero() : nullptr) setHeroDir(*hero);
    if (setting_) length = setting_->startVisit(questId, taskIdx);
  }
  if (model_) model_->startVisit(questId, taskIdx, isMain);
  // Converts to real time: 6 seconds at a time scale of 2 take 3. At scale 0 the length is
  // returned as it is, to avoid dividing by zero.
  return frameTime.timeScale > 0 ? length / frameTime.timeScale : length;
}

void LobbyNpc::stopVisit(int questId, int taskIdx) {
  if (setting_) setting_->stopVisit(questId, taskIdx);
}

void LobbyNpc::completeVisit(int questId, int taskIdx) {
  if (setting_) setting_->completeVisit(questId, taskIdx);
  if (model_) model_->completeVisit(questId, taskIdx);
}

// --- walking

void LobbyNpc::walk(const List<Vector3>& path, LobbyNpcMove::MoveType type, float speed) {
  // The existing walk keeps its own path, type and speed; the arguments are ignored.
  if (move_) return move_->resumeMove();
  move_ = node().add<LobbyNpcMove>();
  // Starts at the position from the design data, so an NPC standing elsewhere is moved there
  // first.
  move_->startMove(npcPoint_->pos, path, speed, type);
}

Live<LobbyNpcMove> LobbyNpc::followPath(const List<Vector3>& path) {
  if (path.isEmpty()) return nullptr;
  auto hero = WorldProxy::getHero();
  // A new walk needs the hero for its speed. An existing one has its speed already, so it can
  // resume without him, and the 0 is not used.
  if (move_ || hero) walk(path, LobbyNpcMove::MoveType::None, hero ? hero->getMoveSpeed() : 0);
  return move_;
}

Live<LobbyNpcMove> LobbyNpc::followPathAlone(const List<Vector3>& path, LobbyNpcMove::MoveType type, float speed) {
  if (path.isEmpty()) return nullptr;
  walk(path, type, speed);
  return move_;
}

void LobbyNpc::fireTaskComplete(int questId, int taskIdx) {
  if (auto trigger = getChatBalloon()) trigger->fireTaskComplete();
  if (!setting_) return;
  for (auto& seq : setting_->npcOperSeqs) {
    if (seq.questId != questId || seq.taskIdx != taskIdx || !seq.moveOnTaskComplete) continue;
    auto walker = followPathAlone(setting_->getPathPoints(), setting_->aloneMoveType,
                                  setting_->aloneMoveSpeed * npcPoint_->speed);
    // Only a path of type None has an end, so with the other types the NPC keeps walking and isn't
    // hidden.
    if (walker) walker->onArrived = [](LobbyNpc& npc) { npc.Hide(); };
  }
}

// --- chat balloons

static Ptr<const NpcChatBalloonData> linesOf(const Live<FieldSettingNpc>& setting) {
  auto table = setting ? LocalData::GetTable<NpcChatBalloonTable>() : nullptr;
  return table ? table->Get(setting->idleChatBalloon) : nullptr;
}

static Text textOf(const NpcChatBalloonElement& line) {
  return line.msg.GetMsg(supportedLanguage(LocalData::CurNation()));
}

void LobbyNpc::onStay() {
  auto balloon = showing_ ? baloon() : nullptr;
  if (!balloon || balloon->ShouldShow()) return;
  auto lines = linesOf(setting_);
  if (!lines) return;
  // An NPC with a quest prefers its quest line and falls back to a random greeting if it has none.
  auto line = isQuestNpc_ ? lines->first(NpcChatType::QuestStart) : nullptr;
  if (!line) {
    auto greetings = lines->elems;
    greetings.removeIf(
        [](auto& each) { return each->type != NpcChatType::Greeting1 && each->type != NpcChatType::Greeting2; });
    if (greetings.isEmpty()) return;
    line = greetings[showRandom().Next(greetings.size())];
  }
  if (SoundPlayer::Instance) SoundPlayer::Instance->PlayNpcBoolVoice(line->voiceFile);
  balloon->Show(textOf(*line));
}

void LobbyNpc::onQuestProcess(NpcChatType type) {
  auto balloon = baloon();
  if (!balloon || balloon->ShouldShow() || !setting_) return;
  // This text comes from the settings and not from the table of idle lines; with an empty key the
  // NPC says nothing.
  if (type == NpcChatType::TaskComplete) {
    auto& key = setting_->taskCompleteBalloon;
    if (!key.isEmpty()) balloon->Show(LocalStringMgr::getString("dialogmessage", key));
    return;
  }
  auto lines = linesOf(setting_);
  if (auto line = lines ? lines->first(type) : nullptr) balloon->Show(textOf(*line));
}

}  // namespace Kelvo
