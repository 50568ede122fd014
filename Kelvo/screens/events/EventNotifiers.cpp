/*
 * Counts the event rewards that can be claimed, for the badges on menus and buttons. The notifiers
 * with check add up the records of the account and, for some types, of the team through sumOver,
 * while the widgets with Check look at one event, one pass day or one of those totals. All of them
 * read the current records on each call and keep no count of their own.
 */
#include "Kelvo/screens/events/EventNotifiers.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/events/EventClaims.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(EventDataNotifierWidget, EventAchievementNotifierWidget, EventPremiumPassNotifierWidget,
        EventButtonNotifierWidget)

using enum EventDataType;
using Records = List<Ref<EventDataSchema>>;

static Records ofAccount() {
  // Without user info the list is empty, so the sums are 0 instead of failing.
  auto user = Session::eventUserInfo();
  return user ? user->eventList : Records(empty);
}
static Records ofTeam() {
  auto team = Session::getTeamInfo();
  return team ? team->teamEvents : Records(empty);
}

// Adds up the counts of all records whose event still exists.
template <class F>
static int sumOver(const Records& records, F count) {
  // Without a manager no record is counted. The functions passed as `count` can therefore use
  // EventDataManager::Instance without a null check.
  auto events = EventDataManager::Instance;
  int sum = 0;
  for (auto& record : records)
    if (auto event = events ? events->getEventData(record->eventId) : nullptr) sum += count(*record, *event);
  return sum;
}

// --- all events

int EventDataNotifier::check() {
  if (!Session::getTeamInfo()) return 0;
  // An event counts for the list of its owner until it expires. Connect events must also be
  // visible and within their active hours.
  auto runs = [](const EventDataInfo& event, EventRestrictType owner) {
    bool isShown =
        event.eventType != Connect || (event.isConnectVisible() && EventClaims::ConnectEventActiveTimeCheck(event));
    return event.restrictType == owner && !TimeUtil::isExpired(USec(event.endTime)) && isShown;
  };
  auto ofUser = [&](const EventDataSchema& record, const EventDataInfo& event) {
    if (!runs(event, EventRestrictType::User) || EventDataManager::Instance->isRewardCompleted(record)) return 0;
    // Attendance counts each unclaimed day: day 5 with rewardedDay 3 gives 2. The types below give
    // at most 1.
    if (event.eventType == Attendance_7 || event.eventType == Attendance_14) return record.day - record.rewardedDay;
    return int((event.eventType == ReturnUser || event.eventType == Connect) && record.rewardedDay < 1);
  };
  auto ofCharacter = [&](const EventDataSchema& record, const EventDataInfo& event) {
    // In the team's list, Connect events are the one type that counts here.
    return int(event.eventType == Connect && runs(event, EventRestrictType::Character) && record.rewardedDay < 1);
  };
  return sumOver(ofAccount(), ofUser) + sumOver(ofTeam(), ofCharacter);
}

int EventAchievementNotifier::check() {
  auto steps = [](const EventDataSchema& record, const EventDataInfo& event) {
    auto& events = *EventDataManager::Instance;
    // Special types and events with all rewards claimed add nothing; otherwise each claimable step
    // counts as 1.
    if (event.eventType != Achievement || event.isSpecialType() || events.isRewardCompleted(record)) return 0;
    return events.getAchievementRewardAbleUnit(record).rewards.size();
  };
  return sumOver(ofAccount(), steps) + sumOver(ofTeam(), steps);
}

int EventPremiumPassNotifier::check() {
  // Passes are looked up among the account's records, not the team's.
  return sumOver(ofAccount(), [](const EventDataSchema& record, const EventDataInfo&) {
    return EventDataManager::Instance->getPremiumPassRewardAbleUnit(record).rewards.size();
  });
}

// --- single events

int EventDataNotifierWidget::Check() {
  auto events = EventDataManager::Instance;
  auto event = events ? events->getEventData(eventId) : nullptr;
  auto record = events ? events->getEventDataSchema(eventId) : nullptr;
  if (!event || !record) return 0;
  switch (event->eventType) {
    case Attendance_7:
    case Attendance_14:
    case ReturnUser:
    case Connect:
      // The limit keeps the badge from going below 0 if rewardedDay is ahead of day.
      return std::max(0, record->day - record->rewardedDay);
    case StarterPack:
      // Gives 1 until the bit of the current day is set, then 0. Earlier days aren't looked at.
      return !record->checkRewardInfoBit(record->day);
    default:
      return 0;
  }
}

int EventAchievementNotifierWidget::Check() {
  auto events = EventDataManager::Instance;
  auto record = events ? events->getEventDataSchema(eventId) : nullptr;
  // Counts the claimable steps of this one event, without the filter for special types that
  // EventAchievementNotifier has.
  return record ? events->getAchievementRewardAbleUnit(*record).rewards.size() : 0;
}

int EventPremiumPassNotifierWidget::Check() {
  auto events = EventDataManager::Instance;
  int count = 0;
  // A pass day can have two records, the normal one and the other. A missing one is skipped and
  // the rest still counts.
  for (bool normal : {true, false})
    if (auto record = events ? events->getPremiumPassEventDataSchema(passDay, normal) : nullptr)
      count += events->getPremiumPassRewardAbleUnit(*record).rewards.size();
  return count;
}

int EventButtonNotifierWidget::Check() {
  // A button whose types include EventAchievement shows the total of the goals; any other shows
  // that of the premium pass.
  bool ofGoals = types.contains(NotifierManager::NotifyType::EventAchievement);
  return ofGoals ? EventAchievementNotifier().check() : EventPremiumPassNotifier().check();
}

}  // namespace Kelvo
