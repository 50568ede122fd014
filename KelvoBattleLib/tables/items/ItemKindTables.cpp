#include "KelvoBattleLib/tables/items/ItemKindTables.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(CostumeKindTypeData, DisabledKindTypeData, MonsterInitialItemData, ItemFlagData, MaterialTypeData,
        ItemTempObjectData)
TABLES(CostumeKindTypeTable, DisabledKindTypeTable, MonsterInitialEquipTable, MonsterInitialCostumeTable, ItemFlagTable,
       MaterialTypeTable, ItemTempObjectTable)

List<ItemType> MonsterInitialItemTable::getItems(RaceType race) const {
  auto row = Get(race);
  return row ? row->list : nullptr;
}

bool MonsterInitialCostumeTable::Check(RaceType race, const List<ItemType>& chosen) const {
  auto allowed = getItems(race);
  return std::ranges::all_of(chosen, [&](auto item) { return allowed.contains(item); });
}

void ItemFlagTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  // Called while the set is being loaded, so current() returns that set, and no other thread uses its items yet.
  auto* set = Data::current();
  Ref<ITableBase> loaded = set ? set->tables[DataSet::positionOf<ItemTable>()] : nullptr;
  if (!loaded) return;
  auto items = loaded.as<ItemTable>();
  for (auto [id, row] : GetAll())
    for (auto flag : row->flags) items->AddFlag(id, flag);
}

}  // namespace KelvoBattleLib
