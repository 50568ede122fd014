#pragma once
#include <functional>

#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

// Achievements and daily missions of the signed-in character. A goal is a row of the table, a record the character's
// progress with it.
namespace Kelvo::Goals {

using Record = AchievementSchemaBase;

// What differs between achievements and daily missions.
struct Kind {
  NotifierManager::NotifyType badge;
  IngamePushManager::PushType notice;
  const char* allClaimedToast;  // key of the toast after claiming all rewards
};
const Kind& kindOf(AchievementType type);

List<Ref<Record>> all(AchievementType type);  // sorted by goal id
Ref<Record> find(const AchievementData& goal);
inline bool canClaim(const Ref<Record>& record) { return record->isCompletable(); }

Ref<Record> addProgress(const AchievementData& goal, int count);
// Never lowers the progress; returns null if nothing changed.
Ref<Record> setProgress(const AchievementData& goal, int count);
void setStep(AchievementType type, int id, int step);  // `step` is the number of rewarded steps

// Minutes of play since sign-in, which the server adds to the record later. One minute less than the actual time, so
// that no goal appears reached before the server considers it reached.
int64_t playedMinutes();

// Progress towards the next step.
struct Progress {
  int64_t progress = 0;  // includes playedMinutes() if the goal counts play time
  int required = 0;
  bool isCompleted = false;  // all steps have been rewarded
  bool isReached() const { return isCompleted || progress >= required; }
  float ratio() const;
};
Progress progressOf(const AchievementData& goal);

// Requests the reward of the next step. When it is granted, hides the widget and calls `onTaken`, unless the widget has
// been destroyed.
void claim(Component& widget, const AchievementData& goal, std::function<void()> onTaken);

}  // namespace Kelvo::Goals
