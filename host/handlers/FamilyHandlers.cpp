#include "host/Handlers.h"

// Courtship, weddings and families.
namespace host {

Handlers familyHandlers() { return handlers<>(); }

}  // namespace host
