#include "Kelvo/world/field/FieldSettings.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TriggerPoint, FieldSettingTrigger, FieldSettingArea)

}  // namespace Kelvo
