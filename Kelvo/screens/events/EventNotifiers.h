#pragma once
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"

namespace Kelvo {

// Badges for all events of a kind, with the number of claimable rewards.
struct EventDataNotifier : Notifier {
  int check() override;
};
struct EventAchievementNotifier : Notifier {
  int check() override;
};
struct EventPremiumPassNotifier : Notifier {
  int check() override;
};

// Badge for a single event, on its tab.
class EventDataNotifierWidget : public NotifierWidget {
 public:
  EventDataNotifierWidget() { types = {NotifierManager::NotifyType::EventData}; }
  FIELDS(base<NotifierWidget>(this))
  uint64_t eventId = 0;
  int Check() override;
};
class EventAchievementNotifierWidget : public EventDataNotifierWidget {
 public:
  EventAchievementNotifierWidget() { types = {NotifierManager::NotifyType::EventAchievement}; }
  FIELDS(base<EventDataNotifierWidget>(this))
  int Check() override;
};
// Badge for both reward tracks of a day of the premium pass.
class EventPremiumPassNotifierWidget : public NotifierWidget {
 public:
  EventPremiumPassNotifierWidget() { types = {NotifierManager::NotifyType::EventPremiumPass}; }
  FIELDS(base<NotifierWidget>(this))
  PrePassDay passDay = PrePassDay::None;
  int Check() override;
};
// Badge for all season goals or all days of the premium pass, on the main screen.
class EventButtonNotifierWidget : public NotifierWidget {
 public:
  FIELDS(base<NotifierWidget>(this))
  int Check() override;
};

}  // namespace Kelvo
