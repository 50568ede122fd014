#pragma once
#include <vector>

#include "host/Base.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"

namespace host {

// Shows an event on the screens of all players, and in the event log of their chat. It is sent in the next frame of the
// server.
void announce(Ref<SystemMsgBase> event);
std::vector<Ref<SystemMsgBase>> takeAnnouncements();  // returns and removes the pending events

}  // namespace host
