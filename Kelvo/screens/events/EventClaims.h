#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"

// Claims the rewards of events. Input isn't locked, so several claims may be open at the same time.
namespace Kelvo::EventClaims {

// Creates a request for all rewards up to this day or step. Returns null while the same request is open.
Ref<EventDataRewardRequest> createRequest(uint64_t eventId, int day);
// Applies the new progress and the rewards. Returns false, and gives no rewards, if the event no longer exists.
bool apply(const EventDataRewardRequest::Result& reply);
void applyRewards(const List<Ref<EventDataReward>>& rewards);

// Returns whether an event that rewards being online does so at this hour. Always true for other events.
bool ConnectEventActiveTimeCheck(const EventDataInfo& event);

}  // namespace Kelvo::EventClaims
