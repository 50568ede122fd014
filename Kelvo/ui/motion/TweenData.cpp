/*
 * Applies RECORDS to the path component, which holds data and no logic.
 */
#include "Kelvo/ui/motion/TweenData.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TweenData)

}  // namespace Kelvo
