/*
 * Registers the two achievement windows and the widgets that their rows, tabs, rewards and badges
 * are made of.
 */
#include "Kelvo/Classes.h"
#include "Kelvo/screens/achievements/AchievementListItem.h"
#include "Kelvo/screens/achievements/AchievementNotifiers.h"
#include "Kelvo/screens/achievements/AchievementWindow.h"

namespace Kelvo {

void addAchievementClasses() {
  addWindows<AchievementWindow, DailyMissionWindow>();
  addComponents<AchievementListItem, AchievementNotifierWidget, AchievementRewardWidget, AchievementTab>();
}

}  // namespace Kelvo
