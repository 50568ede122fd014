/*
 * Chooses the bonus of each hour from the clock alone, so nothing is stored and a restart changes
 * nothing. The current type, its message and the schedule sent to clients all use the same
 * calculation and therefore agree.
 */
#include "host/LuckyHours.h"

#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

using enum HotTimeType;

namespace {

constexpr uint32_t secsPerHour = 3600, hoursPerDay = 24;
constexpr float rate = 0.2f;

struct Turn {
  HotTimeType type;
  const char* message;
};
// With 9 entries, the same time of the next day is 24 + 1 = 25 hours further in the list, which is
// 7 places on, so nine days show all types. A number of entries divisible by 5 would break this:
// with 10, only two would alternate.
constexpr Turn turns[] = {
    {ItemStrengthen, "The anvils of the camp are lucky this hour."},
    {Exp, "Monsters give you more experience this hour."},
    {PetCombine, "Pets are easier to combine this hour."},
    {FieldDrop, "Monsters drop more loot this hour."},
    {ItemCombine, "Items are easier to combine this hour."},
    {CraftTier, "Equipment of higher tiers is easier to craft this hour."},
    {VehicleCombine, "Mounts are easier to combine this hour."},
    {CraftSocket, "Equipment with more slots is easier to craft this hour."},
    {CraftGrade, "Equipment of higher grades is easier to craft this hour."},
};

// Hours since the clock's zero; the division treats the clock's value as seconds.
uint32_t thisHour() { return TimeUtil::GetCurrentUSec() / secsPerHour; }

// Each day begins with another type, so that players who always play at the same time meet all of them.
const Turn& turnOf(uint32_t hour) { return turns[(hour + hour / hoursPerDay) % std::size(turns)]; }

}  // namespace

HotTimeType LuckyHours::current() { return turnOf(thisHour()).type; }
float LuckyHours::bonus(HotTimeType type) { return type == current() ? rate : 0; }
const char* LuckyHours::message() { return turnOf(thisHour()).message; }

Ref<GlobalDropEventList> LuckyHours::schedule() {
  auto list = make<GlobalDropEventList>();
  list->eventDataInfos = empty;
  // Includes the last hour, so the list has 25 events.
  for (uint32_t hour = thisHour(), last = hour + hoursPerDay; hour <= last; ++hour) {
    auto& event = *list->eventDataInfos.add(make<EventDataInfo>());
    // The hour is unique in the list and gives an event the same number in each later schedule.
    event.eventId = hour;
    event.eventType = EventDataType::Hottime;
    event.restrictType = EventRestrictType::User;
    event.subType = uint32_t(turnOf(hour).type);
    event.startTime = hour * secsPerHour;
    // The last second that belongs to the event, so that it doesn't overlap the next: hour 1 lasts
    // from 3600 to 7199.
    event.endTime = event.startTime + secsPerHour - 1;
    event.rewards.add(make<EventRewardItemUnit>())->rate = rate;
  }
  return list;
}

}  // namespace host
