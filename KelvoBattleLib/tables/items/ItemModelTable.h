#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// Parts of an item's model on characters of some races.
struct ItemEquipInfo : Record {
  TexturePath icon1, icon2;  // both or none
  List<RaceType> races;      // none or empty for all
  List<Ref<const EquipInfo>> equips;
  ApplyResult canApply(RaceType race) const;
  FIELDS(icon1, icon2, races, equips)
};

struct ItemModelData : CSVTableDataMultiLine {
  ItemType id{};
  List<Ref<const ItemEquipInfo>> equipInfos;
  // Of the first entry that names the race. An entry for all races ends the search without a result.
  List<Ref<const EquipInfo>> getEquip(RaceType race) const;
  FIELDS(id, equipInfos)
  COLUMNS(id, withFirst(lines(equipInfos)))
};

struct ItemModelTable : DataTable<ItemModelData> {};

}  // namespace KelvoBattleLib
