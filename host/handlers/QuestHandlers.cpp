/*
 * Handles the quests of a character: accepting, dropping and advancing them, along with tutorial
 * flags and field triggers. Requests that report progress all go through done, which offers the
 * field a condition and refuses the request if no task meets it, so a client can't complete a task
 * that isn't due. Accepting a quest and refreshing the daily ones end in begin, which checks
 * nothing itself, so its callers must do that first.
 */
#include <map>

#include "host/Events.h"
#include "host/fields/Field.h"
#include "host/Handlers.h"
#include "host/Host.h"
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
static Ref<typename Request::Result> done(ClientSession& session, const Request& request,
                                          FunctionRef<bool(const QuestTask&)> fits) {
  auto hero = session.hero().getUid();
  auto& here = session.field->data().id;
  // The field looks through the quests of the hero, and the condition narrows them down to the
  // quest named in the request. A task without a field id can be done anywhere, others only in the
  // field where the hero is now. The request is refused if nothing advanced.
  bool counts = session.field->advanceQuests(hero, [&](const QuestInfo& quest, const QuestTask& task) {
    return quest.questId == request.questId && (task.fieldId.isEmpty() || task.fieldId == here) && fits(task);
  });
  if (!counts) throw Refusal("UnknownError");
  return make<typename Request::Result>();
}

static auto startQuest(ClientSession& session, const StartQuest& request) {
  return done(session, request, [](auto& task) { return task.type == QuestTaskType::StartFromNpc; });
}

// An errand can be repeated at once, and pays each time. So its visits take at least as long as the way between two
// NPCs, whether or not the client walks it.
static void checkPace(const TeamInfo& team, int questId) {
  constexpr float shortestWay = 2;                             // seconds, on a fast mount
  static thread_local std::map<uint64_t, int64_t> lastVisits;  // ticks, by character
  auto quest = Data::row<QuestTable>(questId);
  // Quests of other categories can't be farmed like this, so they aren't slowed down.
  if (!quest || quest->category != QuestCategory::NpcQuest) return;
  // Creates the entry with 0 on the first visit, so that one doesn't have to wait.
  auto& last = lastVisits[team.Id()];
  int64_t now = TimeUtil::GetCurrentTick();
  // A visit one second after the last is refused, and one after two seconds passes. A refused
  // visit doesn't move the time, so trying too early doesn't prolong the wait.
  if (now < last + TimeUtil::SecondsToTicks(shortestWay)) throw Refusal("UnknownError");
  last = now;
}

static auto visitNpc(ClientSession& session, const VisitNpc& request) {
  // Comes before the quest advances, because a refusal afterwards would be too late to withhold
  // the progress.
  checkPace(*session.team, request.questId);
  return done(session, request, [&](auto& task) {
    // Compares the action and not the type of the task, so different types that call for a visit
    // are all accepted.
    return QuestData::GetAction(task.type) == QuestActionType::VisitNpc && task.npcId == request.npcId;
  });
}
static auto updateDialogQuest(ClientSession& session, const UpdateDialogQuest& request) {
  return done(session, request, [](auto& task) { return task.type == QuestTaskType::Dialog; });
}
static auto updateFollowQuest(ClientSession& session, const UpdateFollowQuest& request) {
  return done(session, request, [](auto& task) { return task.type == QuestTaskType::Follow; });
}
static auto updateLevelUpQuest(ClientSession& session, const UpdateLevelUpQuest& request) {
  return done(session, request, [&](auto& task) {
    // The level is that of the character on the host. The request only asks for a check and can't
    // claim a level.
    return task.type == QuestTaskType::CharacterLevelUp && session.team->level() >= task.reqValue;
  });
}

static auto receiveQuestReward(ClientSession& session, const ReceiveQuestReward& request) {
  // Collecting the reward is a task of the quest like the others, so it can only be done when the
  // quest has reached it.
  return done(session, request, [](auto& task) { return task.type == QuestTaskType::Reward; });
}

// --- accepting and dropping quests

static Ref<QuestInfo> begin(TeamInfo& team, int questId) {
  // Replies use the same object that the team keeps. The caller has to make sure that the quest
  // may start.
  auto quest = make<QuestInfo>(questId, 0, 0);
  team.quest->setQuest(quest);
  return quest;
}

static bool isOffered(const Host& host, const TeamInfo& team, const QuestData& quest) {
  constexpr int maxDailies = 3;
  switch (quest.category) {
    case QuestCategory::Main:
      // Main quests can't be picked by request.
      return false;
    case QuestCategory::Special:
      // Only the first quest of a chapter can be accepted, so a client can't enter the chapter in
      // the middle.
      return host.news && !Events::hasDoneQuests(team) && team.quest->IsSpecialQuestAble(quest) &&
             Data::table<QuestTable>()->getSpecialQuestFirst(quest.chapter) == quest.id;
    case QuestCategory::Scroll:
      return team.scrollQuest->GetCount(quest.id) > 0;
    default:
      // All remaining categories share this limit: with two dailies another quest can be accepted,
      // with three it can't.
      return team.quest->countDailyQuests() < maxDailies;
  }
}

static Ref<AcceptQuest::Result> acceptQuest(ClientSession& session, const AcceptQuest& request) {
  auto& team = *session.team;
  auto row = Data::row<QuestTable>(request.questId);
  // The missing row must be ruled out first, since the other checks read from it. A quest that is
  // already running or cleared can't be accepted again.
  if (!row || !isOffered(session.host, team, *row) || team.quest->findQuest(row->id) || team.quest->HasCleared(*row) ||
      team.level() < row->levelMin)
    throw Refusal("UnknownError");
  if (row->category == QuestCategory::Scroll) {  // replaces the quest of another scroll
    // The scroll is only used up now that no check can fail any more.
    team.scrollQuest->Reduce(row->id, 1);
    // Must happen before begin, or the new quest would be removed along with the old one.
    team.quest->quests.removeIf([](auto& quest) { return quest->category() == QuestCategory::Scroll; });
  }
  auto reply = make<AcceptQuest::Result>();
  reply->info = begin(team, row->id);
  return reply;
}

static Ref<DropQuest::Result> dropQuest(ClientSession& session, const DropQuest& request) {
  auto quest = session.team->quest->findQuest(request.questId);
  // A dropped main quest would be lost, because acceptQuest doesn't offer them.
  if (!quest || quest->category() == QuestCategory::Main) throw Refusal("UnknownError");
  session.team->quest->removeQuest(request.questId);
  return make<DropQuest::Result>();
}

// Starts the next daily quest that the player hasn't completed today.
static Ref<RefreshDailyQuestList::Result> refreshDailyQuestList(ClientSession& session, const RefreshDailyQuestList&) {
  auto& team = *session.team;
  auto offered = Data::table<QuestTable>()->InitQuests_Daily().get(team.level());
  // Leaves out quests that are running or already cleared, so repeated requests move on through
  // the list until it is empty and the request is refused.
  offered.removeIf([&](auto& quest) { return team.quest->findQuest(quest->id) || team.quest->HasCleared(*quest); });
  if (offered.isEmpty()) throw Refusal("UnknownError");
  auto reply = make<RefreshDailyQuestList::Result>();
  reply->info = begin(team, offered[0]->id);
  // With a limit of 10 and 4 completed quests, 6 remain. The maximum keeps the number from
  // becoming negative if more were completed than the limit allows.
  reply->dailyQuestRemainCount =
      std::max(0, Data::table<GameParameters>()->dailyQuestCountPerDay - team.quest->completeds.size());
  reply->dailyQuestDay = TimeUtil::getGameDay();
  return reply;
}

// --- tutorials

static Ref<ChangeTutorialState::Result> changeTutorialState(ClientSession& session,
                                                            const ChangeTutorialState& request) {
  auto reply = make<ChangeTutorialState::Result>();
  // Adds the bits of the request to the stored state and then copies the result into the reply: 5
  // and 2 give 7. Bits that are set stay set, so a tutorial can't be undone by this request.
  reply->tutorialState = session.team->team->tutorialState |= request.tutorialStateType;
  return reply;
}

// --- triggers

// Forwards the trigger to the other players. The sender's client has already run it.
static void activateTrigger(ClientSession& session, const ActivateTrigger& request) {
  auto news = make<ActivateTrigger::Notify>();
  // The id comes from the sender's own hero, and the same id leaves the sender out of the
  // broadcast.
  news->teamId = session.hero().getUid();
  news->triggerIndex = request.triggerIndex;
  session.field->sendToAll(news, news->teamId);
}

Handlers questHandlers() {
  return handlers<startQuest, visitNpc, updateDialogQuest, updateFollowQuest, updateLevelUpQuest, receiveQuestReward,
                  acceptQuest, dropQuest, refreshDailyQuestList, changeTutorialState, activateTrigger>();
}

}  // namespace host
