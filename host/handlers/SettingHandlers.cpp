/*
 * Stores the options a client sends in its character's record as they are, replacing the former
 * ones, and refuses a request that has none.
 */
#include "host/Handlers.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

// Settings of a character.
namespace host {

static Ref<ChangeOption::Result> changeOption(ClientSession& session, const ChangeOption& request) {
  if (!request.options) throw Refusal("UnknownError");
  session.team->options = request.options;
  return make<ChangeOption::Result>();
}

Handlers settingHandlers() { return handlers<changeOption>(); }

}  // namespace host
