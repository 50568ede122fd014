#include "host/Handlers.h"

// What players sell to each other.
namespace host {

Handlers exchangeHandlers() { return handlers<>(); }

}  // namespace host
