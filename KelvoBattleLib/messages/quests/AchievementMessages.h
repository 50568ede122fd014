#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

// Achievements and daily missions. The rows of both are in one table, which also says which of the two an ID belongs
// to.
namespace KelvoBattleLib {

struct AchievementSchemaBase;
struct EventDataSchema;
struct RewardInfo;

struct ReceiveAchievementReward : Request<78> {
  int achievementId = 0;
  FIELDS(achievementId)

  struct Result : Reply<928> {
    int newstep = 0;
    Ref<RewardInfo> reward;
    FIELDS(newstep, reward)
  };
};

struct ReceiveAchievementRewardAll : Request<1243> {
  AsNumber<AchievementType> achievementType;
  FIELDS(achievementType)

  struct Result : Reply<1244> {
    List<Ref<AchievementSchemaBase>> newsteps;
    List<Ref<RewardInfo>> rewards;
    FIELDS(newsteps, rewards)
  };
};

struct AchievementAddProgressNotify : Push<79> {
  Dict<int, int> progress = empty;  // progress to add, by achievement ID
  FIELDS(progress)

  void AddProgress(int id, int val) { progress.getOrAdd(id) += val; }
};

struct AchievementSetProgressNotify : Push<80> {
  Dict<int, int> progress = empty;  // new progress, by achievement ID
  FIELDS(progress)
};

// Sent when a new day begins. Resets all daily missions.
struct AchievementResetDailyMission : Push<81> {
  int day = 0;
  uint32_t lastLoginTime = 0;  // Unix seconds
  FIELDS(day, lastLoginTime)
};

struct EventAchievementChangeNotify : Push<1334> {
  List<Ref<EventDataSchema>> eventList = empty;
  FIELDS(eventList)
};

}  // namespace KelvoBattleLib
