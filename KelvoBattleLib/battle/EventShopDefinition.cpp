#include "KelvoBattleLib/battle/EventShopDefinition.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(EventShopDefinition::Item)

int EventShopDefinition::GetCalcRefreshCrystalCost(int) { throw Error("not built"); }

}  // namespace KelvoBattleLib
