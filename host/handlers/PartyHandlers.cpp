#include "host/Handlers.h"

// Parties.
namespace host {

Handlers partyHandlers() { return handlers<>(); }

}  // namespace host
