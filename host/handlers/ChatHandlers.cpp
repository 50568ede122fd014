#include "host/Handlers.h"

// What players say to each other.
namespace host {

Handlers chatHandlers() { return handlers<>(); }

}  // namespace host
