#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"

// Claims for rewards of events. The input stays free meanwhile, and several may be on their way.
namespace Kelvo::EventClaims {

// Asks for all up to that day or step; none while the same question is open.
Ref<EventDataRewardRequest> ask(uint64_t eventId, int day);
// Takes over how far the player is, and what he gets. False for an event that is no longer known: it gives nothing.
bool apply(const EventDataRewardRequest::Result& reply);
void receive(const List<Ref<EventDataReward>>& rewards);

// Whether an event that rewards being here does so at this hour.
bool ConnectEventActiveTimeCheck(const EventDataInfo& event);

}  // namespace Kelvo::EventClaims
