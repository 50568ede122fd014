#include "host/fields/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Quests, tutorials and triggers. The progress of a quest is sent as a notification before the reply.
namespace host {

// --- completing tasks

template <class Request>
static Ref<typename Request::Result> done(Visitor& visitor, const Request& request,
                                          FunctionRef<bool(const QuestTask&)> fits) {
  auto hero = visitor.hero().getUid();
  auto& here = visitor.field->data().id;
  bool counts = visitor.field->advanceQuests(hero, [&](const QuestInfo& quest, const QuestTask& task) {
    return quest.questId == request.questId && (task.fieldId.isEmpty() || task.fieldId == here) && fits(task);
  });
  if (!counts) throw Refusal("UnknownError");
  return make<typename Request::Result>();
}

static auto startQuest(Visitor& visitor, const StartQuest& request) {
  return done(visitor, request, [](auto& task) { return task.type == QuestTaskType::StartFromNpc; });
}
static auto visitNpc(Visitor& visitor, const VisitNpc& request) {
  return done(visitor, request, [&](auto& task) {
    return QuestData::GetAction(task.type) == QuestActionType::VisitNpc && task.npcId == request.npcId;
  });
}
static auto updateDialogQuest(Visitor& visitor, const UpdateDialogQuest& request) {
  return done(visitor, request, [](auto& task) { return task.type == QuestTaskType::Dialog; });
}
static auto updateFollowQuest(Visitor& visitor, const UpdateFollowQuest& request) {
  return done(visitor, request, [](auto& task) { return task.type == QuestTaskType::Follow; });
}
static auto updateLevelUpQuest(Visitor& visitor, const UpdateLevelUpQuest& request) {
  return done(visitor, request, [&](auto& task) {
    return task.type == QuestTaskType::CharacterLevelUp && visitor.team->level() >= task.reqValue;
  });
}

static auto receiveQuestReward(Visitor& visitor, const ReceiveQuestReward& request) {
  return done(visitor, request, [](auto& task) { return task.type == QuestTaskType::Reward; });
}

// --- accepting and dropping quests

static Ref<QuestInfo> begin(TeamInfo& team, int questId) {
  auto quest = make<QuestInfo>(questId, 0, 0);
  team.quest->setQuest(quest);
  return quest;
}

static Ref<AcceptQuest::Result> acceptQuest(Visitor& visitor, const AcceptQuest& request) {
  constexpr int mostDailies = 3;
  auto& team = *visitor.team;
  auto row = Data::row<QuestTable>(request.questId);
  bool isOffered = row && (row->category == QuestCategory::Special
                               ? team.quest->IsSpecialQuestAble(*row)
                               : row->category != QuestCategory::Main && team.quest->countDailyQuests() < mostDailies);
  if (!isOffered || team.quest->findQuest(row->id) || team.quest->HasCleared(*row) || team.level() < row->levelMin)
    throw Refusal("UnknownError");
  auto reply = make<AcceptQuest::Result>();
  reply->info = begin(team, row->id);
  return reply;
}

static Ref<DropQuest::Result> dropQuest(Visitor& visitor, const DropQuest& request) {
  auto quest = visitor.team->quest->findQuest(request.questId);
  if (!quest || quest->category() == QuestCategory::Main) throw Refusal("UnknownError");
  visitor.team->quest->removeQuest(request.questId);
  return make<DropQuest::Result>();
}

// Starts the next daily quest that the player hasn't completed today.
static Ref<RefreshDailyQuestList::Result> refreshDailyQuestList(Visitor& visitor, const RefreshDailyQuestList&) {
  auto& team = *visitor.team;
  auto offered = Data::table<QuestTable>()->InitQuests_Daily().get(team.level());
  offered.removeIf([&](auto& quest) { return team.quest->findQuest(quest->id) || team.quest->HasCleared(*quest); });
  if (offered.isEmpty()) throw Refusal("UnknownError");
  auto reply = make<RefreshDailyQuestList::Result>();
  reply->info = begin(team, offered[0]->id);
  reply->dailyQuestRemainCount =
      std::max(0, Data::table<GameParameters>()->dailyQuestCountPerDay - team.quest->completeds.size());
  reply->dailyQuestDay = TimeUtil::getGameDay();
  return reply;
}

// --- tutorials

static Ref<ChangeTutorialState::Result> changeTutorialState(Visitor& visitor, const ChangeTutorialState& request) {
  auto reply = make<ChangeTutorialState::Result>();
  reply->tutorialState = visitor.team->team->tutorialState |= request.tutorialStateType;
  return reply;
}

// --- triggers

// Forwards the trigger to the other players. The sender's client has already run it.
static void activateTrigger(Visitor& visitor, const ActivateTrigger& request) {
  auto news = make<ActivateTrigger::Notify>();
  news->teamId = visitor.hero().getUid();
  news->triggerIndex = request.triggerIndex;
  visitor.field->tellAll(news, news->teamId);
}

Handlers questHandlers() {
  return handlers<startQuest, visitNpc, updateDialogQuest, updateFollowQuest, updateLevelUpQuest, receiveQuestReward,
                  acceptQuest, dropQuest, refreshDailyQuestList, changeTutorialState, activateTrigger>();
}

}  // namespace host
