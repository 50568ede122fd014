/*
 * Applies RECORDS to the base only, since SmartListView is a header template.
 */
#include "Kelvo/ui/lists/SmartListView.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SmartListViewBase)

}  // namespace Kelvo
