/*
 * Creates the requests that claim event rewards and applies the replies. createRequest remembers
 * the open requests so that the same claim isn't made twice, and apply stores the new progress
 * before it hands the rewards to the session.
 */
#include "Kelvo/screens/events/EventClaims.h"

#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/GameClient.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo::EventClaims {

Ref<EventDataRewardRequest> createRequest(uint64_t eventId, int day) {
  static List<Ref<EventDataRewardRequest>> open = empty;
  auto client = GameClient::Instance();
  // Requests the client no longer waits for are dropped first, so the same day can be claimed
  // again later.
  open.removeIf([&](auto& request) { return !client || !client->isWaitingFor(*request); });
  if (open.any([&](auto& request) { return request->eventId == eventId && request->day == day; })) return nullptr;
  auto request = make<EventDataRewardRequest>();
  request->eventId = eventId;
  request->day = uint8_t(day);
  return open.add(request);
}

bool apply(const EventDataRewardRequest::Result& reply) {
  auto events = EventDataManager::Instance;
  // A reply without a record skips this check and still pays its rewards.
  if (reply.eventDataSchema && !(events && events->updateEventDataSchema(reply.eventDataSchema))) return false;
  applyRewards(reply.rewards);
  return true;
}

void applyRewards(const List<Ref<EventDataReward>>& rewards) {
  for (auto& entry : rewards) Session::applyReward(entry->reward);
}

bool ConnectEventActiveTimeCheck(const EventDataInfo& event) {
  if (!event.useActiveTime || event.eventType != EventDataType::Connect) return true;
  int from = event.activeTimeStartHour, to = event.activeTimeEndHour;
  int hour = TimeUtil::getSecsOfDay().first / TimeUtil::Const_SecPerHour;
  // The end hour is excluded. An end below the start passes midnight: 22 to 2 covers 22, 23, 0 and
  // 1.
  return to < from ? hour >= from || hour < to : from <= hour && hour < to;
}

}  // namespace Kelvo::EventClaims
