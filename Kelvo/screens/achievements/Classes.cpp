#include "Kelvo/Classes.h"
#include "Kelvo/screens/achievements/AchievementListItem.h"
#include "Kelvo/screens/achievements/AchievementNotifiers.h"
#include "Kelvo/screens/achievements/AchievementWindow.h"

namespace Kelvo {

void addAchievementClasses() {
  addComponentClasses({
      window<AchievementWindow>(),
      window<DailyMissionWindow>(),
      &componentClass<AchievementListItem>(),
      &componentClass<AchievementNotifierWidget>(),
      &componentClass<AchievementRewardWidget>(),
      &componentClass<AchievementTab>(),
  });
}

}  // namespace Kelvo
