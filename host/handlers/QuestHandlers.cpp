#include "host/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

// Quests, and what they set off. How far they are comes as a push, before the answer.
namespace host {

// --- what the hero has done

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

// --- triggers

// The others' clients show it, too. His own has done so.
static void activateTrigger(Visitor& visitor, const ActivateTrigger& request) {
  auto news = make<ActivateTrigger::Notify>();
  news->teamId = visitor.hero().getUid();
  news->triggerIndex = request.triggerIndex;
  visitor.field->tellAll(news, news->teamId);
}

Handlers questHandlers() {
  return handlers<startQuest, visitNpc, updateDialogQuest, updateFollowQuest, updateLevelUpQuest, activateTrigger>();
}

}  // namespace host
