/*
 * Stores a player's progress in events and merges records sent by the server into those already
 * held. A new record starts with values that suit the event's type, because
 * EventDataInfo::getEarnedSteps() reads rewardedDay differently for steps and days. Progress
 * normally passes through setProgressByPos(), which keeps the highest value; quest data uses the
 * same slots but overwrites them.
 */
#include "KelvoBattleLib/model/progress/EventRecords.h"

#include <algorithm>
#include <tuple>

#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(EventDataUserSchema, EventUserInfo)

static constexpr char progressNames[] =
    "progressValue_1, progressValue_2, progressValue_3, progressValue_4, progressValue_5, progressValue_6, "
    "progressValue_7, progressValue_8, progressValue_9, progressValue_10, progressValue_11, progressValue_12, "
    "progressValue_13, progressValue_14, progressValue_15, progressValue_16, progressValue_17, "
    "progressValue_18, progressValue_19, progressValue_20, progressValue_21, progressValue_22, "
    "progressValue_23, progressValue_24, progressValue_25, progressValue_26, progressValue_27, "
    "progressValue_28";

void EventDataSchema::sync(ISynchronizer& s) {
  SchemaBase::sync(s);
  s.all("eventId, serveridx, day, rewardedDay, rewardInfoBit", eventId, serveridx, day, rewardedDay, rewardInfoBit);
  // Passes the array as 28 separate values, one for each name in progressNames. A change of
  // MaxProgressSlotCount has to change the names too.
  std::apply([&](auto&... value) { s.all(progressNames, value...); }, progress);
  s("startTime", startTime);
}

EventDataSchema::EventDataSchema(uint64_t usernId, uint64_t event) : eventId(event) { Id = usernId; }

EventDataSchema::EventDataSchema(uint64_t usernId, const EventDataInfo& event)
    : EventDataSchema(usernId, event.eventId) {
  bool hasSteps = event.eventType == EventDataType::Achievement || event.eventType == EventDataType::PremiumPass;
  serveridx = event.serverIdx;
  day = 1;
  // Steps up to rewardedDay count as claimed, so 0 would already exclude a step 0.
  rewardedDay = hasSteps ? -1 : 0;
  startTime = TimeUtil::GetCurrentUSec();
}

// Days 64 apart share a bit, such as 5 and 69. The unsigned 1 lets day 63 use the top bit.
static uint64_t bitOf(int day) { return uint64_t(1) << (day & 63); }

bool EventDataSchema::checkRewardInfoBit(int day) const { return rewardInfoBit & bitOf(day); }
void EventDataSchema::passRewardInfoBit(int day) { rewardInfoBit |= bitOf(day); }

void EventDataSchema::setProgressByPos(int pos, int setValue) {
  if (hasPos(pos)) progress[pos] = std::max(progress[pos], setValue);
}

void EventDataSchema::addProgressByPos(int pos, int addValue) {
  // The sum is formed in 64 bits and then limited to the int range, so 10 + 2147483647 gives
  // 2147483647 instead of overflowing.
  if (addValue >= 0) setProgressByPos(pos, toInt(int64_t(getProgressByPos(pos)) + addValue));
}

void EventDataSchema::applyByQuestInfo(const QuestInfo& info) {
  progress[0] = info.questId;
  progress[1] = info.taskIdx;
  progress[2] = info.cur;
}

Ref<QuestInfo> EventDataSchema::BuildQuestInfo() const {
  return make<QuestInfo>(progress[0], progress[1], progress[2]);
}

Ref<EventDataSchema> findEventData(const List<Ref<EventDataSchema>>& held, uint64_t eventId) {
  return held.getIf([&](auto& event) { return event->eventId == eventId; });
}

Ref<EventDataSchema> updateEventData(List<Ref<EventDataSchema>>& held, const Ref<EventDataSchema>& record) {
  if (!record) return nullptr;
  auto own = findEventData(held, record->eventId);
  if (!own) return held.add(record);
  // Copying into the held object keeps existing references to it valid, but would also replace its
  // Id with the sender's, so that is restored.
  auto owner = own->Id;
  *own = *record;
  own->Id = owner;
  return own;
}

}  // namespace KelvoBattleLib
