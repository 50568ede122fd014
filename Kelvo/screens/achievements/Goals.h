#pragma once
#include <functional>

#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

// The achievements and daily missions of the signed-in character. A row is a goal, and a record how far he is with it.
namespace Kelvo::Goals {

using Record = AchievementSchemaBase;

// Differences between the two.
struct Kind {
  NotifierManager::NotifyType badge;
  IngamePushManager::PushType notice;
  const char* allTaken;  // a toast
};
const Kind& kindOf(AchievementType type);

List<Ref<Record>> all(AchievementType type);  // by the ids of their rows
Ref<Record> find(const AchievementData& goal);
inline bool canClaim(const Ref<Record>& record) { return record->isCompletable(); }

Ref<Record> addProgress(const AchievementData& goal, int count);
Ref<Record> setProgress(const AchievementData& goal, int count);  // only upwards; none when that changes nothing
void setStep(AchievementType type, int id, int step);             // so many steps were rewarded

// Since he signed in. No record has them: the server adds them later. One is left out, so that no goal looks reached
// before the server thinks so.
int64_t playedMinutes();

// How far he is with the next step.
struct Standing {
  int64_t progress = 0;  // with the minutes, where these count
  int required = 0;
  bool isOver = false;  // all steps were rewarded
  bool isReached() const { return isOver || progress >= required; }
  float share() const;
};
Standing standingOf(const AchievementData& goal);

// Asks for the reward of the next step. Once it was given, the widget is hidden, and then it is `onTaken`'s turn.
void claim(Component& widget, const AchievementData& goal, std::function<void()> onTaken);

}  // namespace Kelvo::Goals
