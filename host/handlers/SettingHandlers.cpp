#include "host/Handlers.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

// Settings of a character.
namespace host {

static Ref<ChangeOption::Result> changeOption(Visitor& visitor, const ChangeOption& request) {
  if (!request.options) throw Refusal("UnknownError");
  visitor.team->options = request.options;
  return make<ChangeOption::Result>();
}

Handlers settingHandlers() { return handlers<changeOption>(); }

}  // namespace host
