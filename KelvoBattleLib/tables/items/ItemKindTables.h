#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// The classes by which players filter their costumes.
ENUM(CostumeKindType, None, CostumeSetNormal, CostumeSetPremium, CostumeFaceNormal, CostumeFacePremium,
     CostumeGlassNormal, CostumeGlassPremium, CostumeMaskNormal, CostumeMaskPremium, CostumeWiestNormal,
     CostumeWiestPremium, CostumeWingNormal, CostumeWingPremium, CostumeHairNormal, CostumeHairPremium,
     CostumeHatNormal, CostumeHatPremium, CostumeHeadaccNormal, CostumeHeadaccPremium);

struct CostumeKindTypeData : CSVTableData {
  ItemType id{};
  CostumeKindType costumeKindType{};
  FIELDS(named("name", id), costumeKindType)
};
struct CostumeKindTypeTable : DataTable<CostumeKindTypeData> {};

// Item lists leave out the kinds that have a row.
struct DisabledKindTypeData : CSVTableData {
  ItemKindType disabledKindType{};
  ItemKindType GetId() const { return disabledKindType; }
  bool isValid() const { return true; }
  FIELDS(disabledKindType)
};
struct DisabledKindTypeTable : DataTable<DisabledKindTypeData> {};

// What new characters of a race start with, or may choose from.
struct MonsterInitialItemData : CSVTableData {
  RaceType raceType;
  List<ItemType> list = empty;
  RaceType GetId() const { return raceType; }
  FIELDS(raceType, list)
  COLUMNS(raceType, lenient(untilEmpty(list)))
};
struct MonsterInitialItemTable : DataTable<MonsterInitialItemData> {
  List<ItemType> getItems(RaceType race) const;  // none without a row
};
struct MonsterInitialEquipTable : MonsterInitialItemTable {};
struct MonsterInitialCostumeTable : MonsterInitialItemTable {
  bool Check(RaceType race, const List<ItemType>& chosen) const;
};

}  // namespace KelvoBattleLib
