#include "host/Handlers.h"

// Guilds, their castles and their wars.
namespace host {

Handlers guildHandlers() { return handlers<>(); }

}  // namespace host
