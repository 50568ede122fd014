/*
 * Passes Light to RECORDS; Environment has no FIELDS and is left out.
 */
#include "engine/view/Light.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Light)

}  // namespace engine
