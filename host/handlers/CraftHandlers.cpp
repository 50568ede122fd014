#include "host/Handlers.h"

// Making and improving things.
namespace host {

Handlers craftHandlers() { return handlers<>(); }

}  // namespace host
