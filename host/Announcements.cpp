#include "host/Announcements.h"

namespace host {

static thread_local std::vector<Ref<SystemMsgBase>> pending;

void announce(Ref<SystemMsgBase> event) { pending.push_back(std::move(event)); }
std::vector<Ref<SystemMsgBase>> takeAnnouncements() { return std::exchange(pending, {}); }

}  // namespace host
