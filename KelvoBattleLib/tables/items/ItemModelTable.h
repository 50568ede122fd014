#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// The parts of an item's model for characters of certain races.
struct ItemEquipInfo : Record {
  TexturePath icon1, icon2;  // icon2 is ignored if there is no icon1
  List<RaceType> races;      // absent or empty for all races
  List<Ref<const EquipInfo>> equips;
  ApplyResult canApply(RaceType race) const;
  FIELDS(icon1, icon2, races, equips)
};

struct ItemModelData : CSVTableDataMultiLine {
  ItemType id{};
  List<Ref<const ItemEquipInfo>> equipInfos;
  // Returns the parts of the first entry that lists the race. An entry for all races ends the search without a result.
  List<Ref<const EquipInfo>> getEquip(RaceType race) const;
  FIELDS(id, equipInfos)
  COLUMNS(id, withFirst(lines(equipInfos)))
};

struct ItemModelTable : DataTable<ItemModelData> {};

}  // namespace KelvoBattleLib
