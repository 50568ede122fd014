/*
 * Links the offers of a store group into a chain and looks up rebuy prices. Loading sorts the
 * units of groups with at least two offers, gives them the ids of their neighbours and indexes
 * them by store id for findGroupUnit.
 */
#include "KelvoBattleLib/tables/content/StoreGroupTables.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(StoreData_GroupUnit, StoreData_Group, StoreMenuData, RebuyData)
TABLES(StoreTable_Group, StoreMenuTable, RebuyTable)

void StoreTable_Group::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  groupUnitDic_ = empty;
  for (auto& group : mutableRows()) {
    auto& units = group->units;
    // Goes backwards so that removing an entry doesn't shift those still to be visited.
    for (int i = units.size(); i-- > 0;) {
      if (!units[i]->storeid.isEmpty()) continue;
      Logger::error(format("StoreTable_Group: an entry of group {0} lacks its store id", group->groupId));
      units.removeAt(i);
    }
    // A single offer has no neighbours and stays out of the index.
    if (units.size() < 2) continue;
    std::ranges::stable_sort(units, {}, [](auto& unit) { return unit->order; });
    for (int i = 0; i < units.size(); ++i) {
      auto& unit = asMutable(units[i]);
      unit.groupId = group->groupId;
      if (i > 0) unit.parentStoreId = units[i - 1]->storeid;
      if (i + 1 < units.size()) unit.childStoreId = units[i + 1]->storeid;
      // For a repeated store id the index keeps the first unit.
      if (groupUnitDic_.has(unit.storeid))
        Logger::log("Error_ StoreGroup : " + unit.storeid);
      else
        groupUnitDic_.add(unit.storeid, &unit);
    }
  }
}

Ptr<const RebuyData> RebuyTable::Find(RewardItemType type, int rebuyCount) const {
  // The key must be built like RebuyData::GetId, for example Pet5.
  return Get(format("{0}{1}", type, rebuyCount));
}

int RebuyTable::GetMaxRebuyCount(RewardItemType type) const {
  int steps = 0;
  while (steps < maxSteps && Find(type, steps + 1)) ++steps;
  return steps;
}

}  // namespace KelvoBattleLib
