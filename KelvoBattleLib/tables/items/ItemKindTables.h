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

// Items that new characters of a race start with, or may choose from.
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

// Flags that all items of a type have, beyond those of its row.
struct ItemFlagData : CSVTableData {
  ItemType id{};
  List<ItemFlag> flags;
  FIELDS(named("disabledKindType", id), flags)
  COLUMNS(id, filledCells(flags))
};
class ItemFlagTable : public DataTable<ItemFlagData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;  // hands them to the rows of ItemTable
};

struct MaterialTypeData : CSVTableData {
  ItemType id{};
  MaterialType materialType{};
  FIELDS(named("name", id), materialType)
};
struct MaterialTypeTable : DataTable<MaterialTypeData> {};

// Thing that an item of the kind TempObject puts into the field.
struct ItemTempObjectData : CSVTableData {
  ItemType id{};
  float reuseTime = 1;   // seconds until the next one
  float remainTime = 1;  // seconds that it stays
  Text resourcePath;
  int GetIdNum() const { return int(id); }
  FIELDS(id, reuseTime, remainTime, resourcePath)
};
struct ItemTempObjectTable : DataTable<ItemTempObjectData> {};

}  // namespace KelvoBattleLib
