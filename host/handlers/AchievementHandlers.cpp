#include "host/Handlers.h"

// Achievements, daily missions and the field guide.
namespace host {

Handlers achievementHandlers() { return handlers<>(); }

}  // namespace host
