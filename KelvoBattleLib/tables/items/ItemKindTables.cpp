#include "KelvoBattleLib/tables/items/ItemKindTables.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(CostumeKindTypeData, DisabledKindTypeData, MonsterInitialItemData)
TABLES(CostumeKindTypeTable, DisabledKindTypeTable, MonsterInitialEquipTable, MonsterInitialCostumeTable)

List<ItemType> MonsterInitialItemTable::getItems(RaceType race) const {
  auto row = Get(race);
  return row ? row->list : nullptr;
}

bool MonsterInitialCostumeTable::Check(RaceType race, const List<ItemType>& chosen) const {
  auto allowed = getItems(race);
  return std::ranges::all_of(chosen, [&](auto item) { return allowed.contains(item); });
}

}  // namespace KelvoBattleLib
