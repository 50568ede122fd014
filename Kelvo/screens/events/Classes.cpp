#include "Kelvo/Classes.h"

#include "Kelvo/screens/events/EventAchievementRewardWindow.h"
#include "Kelvo/screens/events/EventDataRewardWindow.h"
#include "Kelvo/screens/events/EventPremiumPassWindow.h"
#include "Kelvo/screens/events/EventTabs.h"
#include "Kelvo/screens/events/EventWindows.h"
#include "Kelvo/screens/events/GlobalDropStatusUI.h"
#include "Kelvo/screens/events/OneStoreEventWnd.h"
#include "Kelvo/screens/events/StarterPackMainWindow.h"

namespace Kelvo {

void addEventClasses() {
  addComponentClasses({
      window<EventAchievementWindow>(),
      window<EventDataWindow>(),
      window<EventPremiumPassWindow>(),
      window<StarterPackMainWindow>(),
      {&componentClass<EventDataRewardWindow>(), "ui/windows/EventDataWindow_7.template"},
      {&componentClass<EventDataRewardWindow>(), "ui/windows/EventDataWindow_14.template"},
      {&componentClass<EventDataRewardWindow>(), "ui/windows/EventDataWindow_Return.template"},
      {&componentClass<EventDataRewardWindow>(), "ui/windows/EventDataWindow_Connect.template"},
      {&componentClass<EventAchievementRewardWindow>(), "ui/windows/EventAchievementWindow_Kill.template"},
      {&componentClass<EventAchievementRewardWindow>(), "ui/windows/EventAchievementWindow_ItemGet.template"},
      {&componentClass<EventAchievementRewardWindow>(), "ui/windows/EventAchievementWindow_RaidReward.template"},
      {&componentClass<EventAchievementRewardWindow>(), "ui/windows/EventAchievementWindow_Levelup.template"},
      &componentClass<EventAchievementNotifierWidget>(),
      &componentClass<EventAchievementRewardListItem>(),
      &componentClass<EventAchievementTab>(),
      &componentClass<EventButtonNotifierWidget>(),
      &componentClass<EventDataNotifierWidget>(),
      &componentClass<EventDataRewardListItem>(),
      &componentClass<EventDataTab>(),
      &componentClass<EventPremiumPassNotifierWidget>(),
      &componentClass<EventPremiumPassRewardBody>(),
      &componentClass<EventPremiumPassRewardItem>(),
      &componentClass<EventPremiumPassRewardItemSub>(),
      &componentClass<EventPremiumPassTab>(),
      &componentClass<GlobalDropStatusUI>(),
      &componentClass<OneStoreEventWnd>(),
      &componentClass<StarterPackListItem>(),
      &componentClass<StarterPackPanel>(),
  });
}

}  // namespace Kelvo
