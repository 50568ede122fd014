#include "Kelvo/screens/pets/AutoFeedManager.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AutoFeedSetting)

}  // namespace Kelvo
