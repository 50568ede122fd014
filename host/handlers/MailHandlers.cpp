#include "host/Handlers.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"

// The mailbox.
namespace host {

static Ref<Mail_GetStatus::Result> mailGetStatus(Visitor&, const Mail_GetStatus&) {
  return make<Mail_GetStatus::Result>();
}

Handlers mailHandlers() { return handlers<mailGetStatus>(); }

}  // namespace host
