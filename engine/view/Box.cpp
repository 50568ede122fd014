/*
 * Contains just the RECORDS entry of Box, whose methods are all inline in the header.
 */
#include "engine/view/Box.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {
RECORDS(Box)
}
