/*
 * Decides whether a badge is shown by searching the records for a reward that can be claimed. One
 * check covers a whole type, the other a single category.
 */
#include "Kelvo/screens/achievements/AchievementNotifiers.h"

#include "Kelvo/screens/achievements/Goals.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AchievementNotifierWidget)

int AchievementNotifier::check() { return Goals::all(type).any(Goals::canClaim); }

bool AchievementNotifierWidget::CheckSub_PlayTimeOnly(const DailyMissionSchema& mission) {
  auto goal = Data::row<AchievementTable>(mission.achievementId());
  return goal && Goals::progressOf(*goal).isReached();
}

// The first entry of `types` selects the records, and without entries there is no badge. Play-time
// missions get a second test, because their minutes can be complete before the record says so.
int AchievementNotifierWidget::Check() {
  if (types.isEmpty()) return 0;
  bool ofAchievements = types[0] == NotifierManager::NotifyType::Achievement;
  auto type = ofAchievements ? AchievementType::Achievement : AchievementType::DailyMission;
  return Goals::all(type).any([&](auto& record) {
    auto goal = Data::row<AchievementTable>(record->achievementId());
    if (!goal || goal->category != category) return false;
    auto mission = goal->isUpdateReq() ? record.template as<DailyMissionSchema>() : nullptr;
    return Goals::canClaim(record) || (mission && CheckSub_PlayTimeOnly(*mission));
  });
}

}  // namespace Kelvo
