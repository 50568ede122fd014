/*
 * Turns reported deeds into progress in a character's records, and queues the messages that bring
 * the client to the same state. A deed passes through countKind(), which remembers it for server
 * events, advances quests, and then updates the matching achievement and daily mission. Messages
 * and deeds wait in two queues until takeNews() and takeDeeds() empty them. begin() and
 * updateDay() both rely on renew() to notice a new day, but begin() drops its messages while
 * updateDay() keeps them.
 */
#include "host/Goals.h"

#include "host/Announcements.h"
#include "host/Quests.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host::Goals {

using enum AchievementTaskType;

// Each thread has its own queue, so takeNews() has to run on the thread that reported the deeds.
// The same holds for takeDeeds().
static thread_local News news;

News takeNews() { return std::exchange(news, {}); }

static thread_local std::vector<Deed> deeds;

std::vector<Deed> takeDeeds() { return std::exchange(deeds, {}); }

// Drops what is waiting in the queues but leaves the records as they are, so their changes have to
// be undone separately.
void discard(uint64_t teamId) {
  news.erase(teamId);
  std::erase_if(deeds, [=](auto& deed) { return deed.teamId == teamId; });
}

// Returns the last pending message if it has this type, or else adds one. So consecutive counts share a message.
template <class M>
static M& last(TeamInfo& team) {
  auto& messages = news[team.Id()];
  // Looks no further back than the last message, which keeps the order: progress added, set and
  // added again makes three messages, not two.
  auto message = messages.empty() ? nullptr : messages.back().as<M>();
  if (!message) messages.push_back(message = make<M>());
  return *message;
}

// --- achievements and missions

template <class F>
static void eachGoal(TeamInfo& team, AchievementTaskType deed, const Text& kind, F action) {
  auto table = Data::table<AchievementTable>();
  if (!table) return;
  // A deed can advance one achievement and one daily mission. Goals with isUpdateReq() are left
  // out, since they depend on play time, which end() adds.
  for (auto goal : {table->GetAchievementByType(deed, kind), table->GetDailyMissionByType(deed, kind)})
    if (goal && !goal->isUpdateReq()) withAchievements(team, goal->type, [&](auto& goals) { action(goal->id, goals); });
}

void count(TeamInfo& team, AchievementTaskType deed, int times) { countKind(team, deed, {}, times); }

void countKind(TeamInfo& team, AchievementTaskType deed, const Text& kind, int times) {
  // Remembered even if no goal or quest asks for this deed, since server events may.
  deeds.push_back({team.Id(), deed, times});
  if (auto message = advanceQuests(team, deed)) news[team.Id()].push_back(message);
  eachGoal(team, deed, kind, [&](int id, auto& goals) {
    goals.addProgress(id, times);
    // Sends the increase, not the total. Two counts of 3 in a row therefore become one message
    // with 6.
    last<AchievementAddProgressNotify>(team).AddProgress(id, times);
  });
}

// Unlike countKind(), records no deed and advances no quest. The client hears of it only if the
// record list reports a change.
void setProgress(TeamInfo& team, AchievementTaskType deed, int value) {
  eachGoal(team, deed, {}, [&](int id, auto& goals) {
    if (goals.setProgress(id, value)) last<AchievementSetProgressNotify>(team).progress.set(id, value);
  });
}

// --- the field guide

// Counts one at a time, since an entry rejects a number that is larger than what it still needs.
void countTarget(TeamInfo& team, FieldGuideType type, const Text& target, int times) {
  constexpr int maxTimes = 100;  // no entry needs more
  auto store = [&](int id, FieldGuideType, int week, const List<int>& counts) {
    team.fieldGuideInfo->UpdateSchema(id, week, counts);
  };
  for (int i = 0; i < std::min(times, maxTimes); ++i) {
    // Stops at the first rejected count, so a caller may pass more than an entry still needs.
    if (!team.applyFieldGuideCompletingCount(type, target, 1, store, store)) return;
    // The message gets no number, so three accepted counts need three messages and last() can't be
    // used to merge them.
    auto message = make<FieldGuide_UpdateCompletingCount>();
    message->type = type;
    message->tid = target;
    news[team.Id()].push_back(message);
  }
}

void countGoods(TeamInfo& team, const RewardInfo& goods) {
  auto countItem = [&](ItemType type, int times) {
    countTarget(team, FieldGuideType::Acquisition, toText(type), times);
  };
  for (auto& material : goods.materials) countItem(material->type(), material->num);
  for (auto& item : goods.items) {
    countItem(item->itemType(), 1);
    if (auto row = item->data(); row && row->isCostume()) count(team, CostumeGet);
  }
  // Without this check, goods without pets would still report a deed, with a count of 0, and
  // advance quests. The same goes for vehicles.
  if (!goods.pets.isEmpty()) count(team, PetGet, goods.pets.size());
  if (!goods.vehicles.isEmpty()) count(team, VehicleAccum, goods.vehicles.size());
  // Grades differ from pet to pet, so each is counted alone. Two pets give one PetGet with 2, and
  // two PetGetGrade with 1 each.
  for (auto& pet : goods.pets)
    if (auto row = pet->data()) countKind(team, PetGetGrade, toText(row->grade));
  for (auto& vehicle : goods.vehicles)
    if (auto row = vehicle->data()) countKind(team, VehicleGetGrade, toText(row->grade));
}

// --- days and weeks

int playedMinutes(TeamInfo& team) { return int(TimeUtil::GetElapsedUSec(team.team->lastLoginTime) / 60); }

// The phase is the week's number in the table, since clients have a text for each of those.
static FieldGuideInfo::SeasonInfo season() {
  return {FieldGuideInfo::CheckWeek(TimeUtil::getGameDay()), TimeUtil::getNextGameWeekUSec()};
}

// Returns whether a new day has begun. If so, resets the daily missions and quests, and in a new week the field guide.
static bool renew(TeamInfo& team) {
  int today = TimeUtil::getGameDay();
  // Stores today at once, so a second call on the same day returns false and resets nothing.
  int before = std::exchange(team.team->dailyMissionDay, today);
  if (before == today) return false;
  team.dailymission->Clear();
  team.quest->completeds.clear();
  team.team->lastLoginTime = TimeUtil::GetCurrentUSec();
  // Compares week numbers instead of looking for the first day of a week, so that a player who was
  // away on that day gets the reset, too. From day 13 to day 16, the week changes from 1 to 2.
  if (before / 7 != today / 7) team.fieldGuideInfo->Reset();
  return true;
}

// Removes the daily quests that the player began on another day, unless the reward is waiting.
static void dropOldQuests(TeamInfo& team) {
  // A daily quest without a current task is removed as well. Only begin() calls this, so players
  // who stay online past midnight keep their quests.
  team.quest->quests.removeIf([](auto& quest) {
    auto task = quest->task();
    return quest->category() == QuestCategory::Daily && !(task && task->type == QuestTaskType::Reward);
  });
}

// Has to follow renew(), which would clear the daily missions that are counted and created here.
static void beginDay(TeamInfo& team) {
  count(team, Attendance);
  for (auto& mission : Data::table<AchievementTable>()->getDailyMission())
    if (mission->isUpdateReq()) {  // the client needs a record to show a badge when the play time is reached
      team.dailymission->addProgress(mission->id, 0);
      last<AchievementAddProgressNotify>(team).AddProgress(mission->id, 0);
    }
}

void begin(TeamInfo& team) {
  if (renew(team)) {
    dropOldQuests(team);
    beginDay(team);
  }
  team.fieldGuideInfo->UpdateSeasonInfo(season());
  setProgress(team, MonsterLevel, team.level());
  // The records are sent after this and already contain the progress. If the messages were sent as
  // well, the client would add it twice. The deeds stay queued, so that attendance still reaches
  // server events.
  news.erase(team.Id());
}

static void sendSeason(TeamInfo& team) {
  auto& now = team.fieldGuideInfo->seasonInfo;
  auto state = make<FieldguideStateNotify>();
  state->phase = now.phase;
  state->phaseEndSec = now.phaseEndSec;
  auto& messages = news[team.Id()];
  messages.push_back(messageOf(seasonPhase(ContentType::FieldGuide, now.phase, now.phaseEndSec)));
  messages.push_back(state);
}

void updateDay(TeamInfo& team) {
  if (!renew(team)) return;
  // Queued before beginDay() adds its messages, so that the client resets its missions first and
  // then receives the attendance of the new day.
  auto& day = last<AchievementResetDailyMission>(team);
  day.day = team.team->dailyMissionDay;
  day.lastLoginTime = team.team->lastLoginTime;
  auto end = team.fieldGuideInfo->seasonInfo.phaseEndSec;
  team.fieldGuideInfo->UpdateSeasonInfo(season());
  if (team.fieldGuideInfo->seasonInfo.phaseEndSec != end) sendSeason(team);
  beginDay(team);
}

void end(TeamInfo& team) {
  int minutes = playedMinutes(team);
  if (minutes == 0) return;
  // Restarts the measurement, so that a second call can't add the same minutes again. After 20
  // minutes and 30 seconds, missions gain 20.
  team.team->lastLoginTime = TimeUtil::GetCurrentUSec();
  for (auto& mission : Data::table<AchievementTable>()->getDailyMission())
    if (mission->isUpdateReq()) team.dailymission->addProgress(mission->id, minutes);
}

}  // namespace host::Goals
