#include "host/Handlers.h"

// Duels and rankings.
namespace host {

Handlers arenaHandlers() { return handlers<>(); }

}  // namespace host
