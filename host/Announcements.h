#pragma once
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"

namespace host {

// Shows an event on the screens of all players, and in the event log of their chat. It is sent in the next frame of the
// server.
void announce(Ref<SystemMsgBase> event);
std::vector<Ref<SystemMsgBase>> takeAnnouncements();  // returns and removes the pending events

Ref<SystemMsgNotify> messageOf(Ref<SystemMsgBase> event);  // for events that only some players receive
Ref<SeasonPhaseNotify> seasonPhase(ContentType content, int phase, uint32_t end);  // ends at this Unix time

}  // namespace host
