/*
 * Queues events for all players in a list of the server's thread until takeAnnouncements() fetches
 * them, and builds the messages around events.
 */
#include "host/Announcements.h"

namespace host {

static thread_local std::vector<Ref<SystemMsgBase>> pending;

void announce(Ref<SystemMsgBase> event) { pending.push_back(std::move(event)); }
// The list is empty again on return, so events announced while these are handled wait for the next
// call.
std::vector<Ref<SystemMsgBase>> takeAnnouncements() { return std::exchange(pending, {}); }

Ref<SystemMsgNotify> messageOf(Ref<SystemMsgBase> event) {
  auto message = make<SystemMsgNotify>();
  message->msg = std::move(event);
  return message;
}

Ref<SeasonPhaseNotify> seasonPhase(ContentType content, int phase, uint32_t end) {
  auto event = make<SeasonPhaseNotify>();
  event->contentType = content;
  event->phase = phase;
  event->phaseEndSec = end;
  return event;
}

}  // namespace host
