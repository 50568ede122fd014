#include "host/Handlers.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

// Friends, and who is at home with whom.
namespace host {

static Ref<SocialMembers::Result> socialMembers(Visitor&, const SocialMembers&) {
  auto reply = make<SocialMembers::Result>();
  reply->data = make<SocialGroupInfo>();
  return reply;
}

Handlers friendHandlers() { return handlers<socialMembers>(); }

}  // namespace host
