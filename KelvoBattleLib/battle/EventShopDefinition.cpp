#include "KelvoBattleLib/battle/EventShopDefinition.h"

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(EventShopDefinition::Item)

std::string toText(const EventShopDefinition::Item& item) {
  return format("storeId={0}, buyableCount={1}", item.storeId, item.buyableCount);
}

int EventShopDefinition::GetCalcRefreshCrystalCost(int) { throw Error("not built"); }

}  // namespace KelvoBattleLib
