/*
 * Prices the refreshes of a shop's item list and formats items as text.
 */
#include "KelvoBattleLib/battle/EventShopDefinition.h"

#include <iterator>
#include <limits>

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(EventShopDefinition::Item)

std::string toText(const EventShopDefinition::Item& item) {
  return format("storeId={0}, buyableCount={1}", item.storeId, item.buyableCount);
}

int EventShopDefinition::GetCalcRefreshCrystalCost(int count) {
  constexpr RefreshCrystalCost costs[] = {RefreshCrystalCost::First, RefreshCrystalCost::Step_1,
                                          RefreshCrystalCost::Step_2};
  // Ties the table to the limit, so that raising REFRESH_COUNT_MAX alone fails to build instead of
  // reading past the end.
  static_assert(std::size(costs) == REFRESH_COUNT_MAX);
  // Counts 0, 1 and 2 cost 0, 100 and 200; -1 or 3 gives the largest int.
  return count >= 0 && count < REFRESH_COUNT_MAX ? int(costs[count]) : std::numeric_limits<int>::max();
}

}  // namespace KelvoBattleLib
