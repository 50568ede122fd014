#include "host/Handlers.h"

// Dungeons, and the rooms where parties gather for them.
namespace host {

Handlers dungeonHandlers() { return handlers<>(); }

}  // namespace host
