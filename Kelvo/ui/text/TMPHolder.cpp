/*
 * Contains just the RECORDS entry of TMPHolder, which has no methods of its own.
 */
#include "Kelvo/ui/text/TMPHolder.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TMPHolder)

}  // namespace Kelvo
