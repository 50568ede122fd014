#include "host/Handlers.h"

// What a character keeps outside of the bag.
namespace host {

Handlers storageHandlers() { return handlers<>(); }

}  // namespace host
