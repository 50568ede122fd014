/*
 * Combines the announced events with the player's progress to decide what is finished, claimable,
 * bought or still on offer. Most queries start from a progress record or a stored id, look up the
 * event, and answer no if it is gone. Store entries reach events through a text link: linkedType
 * finds the type, linkedValue the number, and both together select the event. Nothing is changed
 * or cached here, so each answer reflects the state at the time of the call.
 */
#include <algorithm>

#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/contents/EventLinks.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Implements the queries of EventDataManager that screens use.
namespace Kelvo {

std::optional<int> linkedValue(const Text& link) {
  auto text = link.view();
  auto slash = text.find('/');
  int value = 0;
  // The test for a missing slash must come first: npos + 1 is 0, so a link without a slash would
  // otherwise be parsed as a whole, and "7" would pass.
  if (slash == text.npos || !tryParse(text.substr(slash + 1), value)) return {};
  return value;
}

// Finds the word anywhere in the link, and the first match in this order decides. Only the link is
// converted to lower case, so the words compared with it must be lower case already.
static EventDataType linkedType(const Text& link) {
  auto text = lower(link);
  auto says = [&](std::string_view word) { return text.find(word) != text.npos; };
  if (says(EventDataTypeString::StarterPack)) return EventDataType::StarterPack;
  if (says(EventDataTypeString::LevelCheckAchievement)) return EventDataType::Achievement;
  if (says(EventDataTypeString::PremiumPass)) return EventDataType::PremiumPass;
  return EventDataType::None;
}

bool EventDataManager::isRewardCompleted(const EventDataSchema& schema) const {
  auto event = getEventData(schema.eventId);
  if (!event) return false;
  int last = event->GetMaxRewardNum();
  switch (event->eventType) {
    case EventDataType::ReturnUser:
    case EventDataType::Connect:
      // Needs a number beyond the last reward: with 7 rewards, 7 isn't complete yet but 8 is. The
      // types below are complete at 7.
      return schema.rewardedDay > last;
    case EventDataType::Attendance_7:
    case EventDataType::Attendance_14:
    case EventDataType::Achievement:
      return schema.rewardedDay >= last;
    default:
      return false;
  }
}

bool EventDataManager::isAbleEventAchievement() const {
  auto isShown = [&](const Ref<EventDataSchema>& record) {
    auto event = getEventData(record->eventId);
    return event && !event->isSpecialType() && event->eventType == EventDataType::Achievement &&
           (OptionManager::options().hideCompleteRewards.get() != 1 || !isRewardCompleted(*record));
  };
  auto user = Session::eventUserInfo();
  auto team = Session::getTeamInfo();
  return (user && user->eventList.any(isShown)) || (team && team->teamEvents.any(isShown));
}

bool EventDataManager::isAbleEventPreminumPass() const {
  auto user = Session::eventUserInfo();
  return user && user->eventList.any([&](auto& record) {
    auto event = getEventData(record->eventId);
    return event && event->eventType == EventDataType::PremiumPass;
  });
}

Text EventDataManager::getPremiumPassStoreId(PrePassDay day) const {
  auto unit = premiumPass_.find(day);
  return unit ? unit->premiumStoreId : Text("");
}
Ref<EventDataInfo> EventDataManager::getPremiumPassEventData(PrePassDay day, bool normal) const {
  auto unit = premiumPass_.find(day);
  return unit ? getEventData(normal ? unit->normalEventId : unit->premiumEventId) : nullptr;
}
Ref<EventDataSchema> EventDataManager::getPremiumPassEventDataSchema(PrePassDay day, bool normal) const {
  auto unit = premiumPass_.find(day);
  return unit ? getEventDataSchema(normal ? unit->normalEventId : unit->premiumEventId) : nullptr;
}

bool EventDataManager::isHasStarterPack() const {
  return starterPackIds_.any([&](uint64_t id) {
    auto event = getEventData(id);
    return event && getEventDataSchema(id) && event->endTime >= TimeUtil::GetCurrentUSec();
  });
}

// A pack counts if its current day has reward items and the bit for that day isn't set yet.
bool EventDataManager::isAbleRewardStartPack() const {
  return isHasStarterPack() && starterPackIds_.any([&](uint64_t id) {
    auto event = getEventData(id);
    auto record = getEventDataSchema(id);
    return event && record && !event->GetRewardItems(record->day).isEmpty() && !record->checkRewardInfoBit(record->day);
  });
}

bool EventDataManager::isHaveContentOpen(const StoreData& store) const {
  auto type = linkedType(store.rewardId1);
  auto value = linkedValue(store.rewardId1);
  auto event = value && type != EventDataType::None ? getEventDataInfo(type, *value) : nullptr;
  return event && !getEventDataSchema(event->eventId);
}

// Only ContentOpen entries can be dropped: those with an empty link, and those with a known word
// and exactly one slash whose number is unreadable or matches no event. "starter/x" is dropped,
// while "starter" is kept because it has no slash.
List<Ptr<const StoreData>> EventDataManager::checkUnable(const List<Ptr<const StoreData>>& stores) const {
  List<Ptr<const StoreData>> able = empty;
  for (auto& store : stores) {
    auto& link = store->rewardId1;
    auto type = linkedType(link);
    bool opensEvent = type != EventDataType::None && std::ranges::count(link.view(), '/') == 1;
    auto value = linkedValue(link);
    if (store->category != StoreCategory::ContentOpen ||
        (!link.isEmpty() && (!opensEvent || (value && getEventDataInfo(type, *value)))))
      able.add(store);
  }
  return able;
}

}  // namespace Kelvo
