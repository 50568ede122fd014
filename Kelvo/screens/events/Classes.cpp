/*
 * Registers the classes of the event screens through one function, addEventClasses, which sorts
 * them into windows, screens bound to given layout paths, and components.
 */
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
  addWindows<EventAchievementWindow, EventDataWindow, EventPremiumPassWindow, StarterPackMainWindow>();
  // One class serves several layouts here, so the paths are spelled out, unlike for the windows
  // above, which are passed as types alone. A further layout for the same class needs its path in
  // this list.
  addScreenAt<EventDataRewardWindow>("ui/windows/EventDataWindow_7", "ui/windows/EventDataWindow_14",
                                     "ui/windows/EventDataWindow_Return", "ui/windows/EventDataWindow_Connect");
  addScreenAt<EventAchievementRewardWindow>(
      "ui/windows/EventAchievementWindow_Kill", "ui/windows/EventAchievementWindow_ItemGet",
      "ui/windows/EventAchievementWindow_RaidReward", "ui/windows/EventAchievementWindow_Levelup");
  // List rows, tabs and notifiers are parts of other screens and are passed without a path.
  addComponents<EventAchievementNotifierWidget, EventAchievementRewardListItem, EventAchievementTab,
                EventButtonNotifierWidget, EventDataNotifierWidget, EventDataRewardListItem, EventDataTab,
                EventPremiumPassNotifierWidget, EventPremiumPassRewardBody, EventPremiumPassRewardItem,
                EventPremiumPassRewardItemSub, EventPremiumPassTab, GlobalDropStatusUI, OneStoreEventWnd,
                StarterPackListItem, StarterPackPanel>();
}

}  // namespace Kelvo
