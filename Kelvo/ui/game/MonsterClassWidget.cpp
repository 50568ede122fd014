#include "Kelvo/ui/game/MonsterClassWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MonsterClassWidget)

}  // namespace Kelvo
