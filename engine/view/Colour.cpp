/*
 * Passes Colour, which comes from the core library, to RECORDS.
 */
#include "engine/view/Colour.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {
RECORDS(Colour)
}
