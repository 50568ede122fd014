#include "KelvoBattleLib/battle/EventShopDefinition.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(EventShopDefinition::Item)

}  // namespace KelvoBattleLib
