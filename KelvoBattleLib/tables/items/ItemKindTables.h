#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// Categories for filtering costumes.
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

// A kind of item that item lists omit.
struct DisabledKindTypeData : CSVTableData {
  ItemKindType disabledKindType{};
  ItemKindType GetId() const { return disabledKindType; }
  bool isValid() const { return true; }
  FIELDS(disabledKindType)
};
struct DisabledKindTypeTable : DataTable<DisabledKindTypeData> {};

// The items that new characters of a race start with or can choose from.
struct MonsterInitialItemData : CSVTableData {
  RaceType raceType;
  List<ItemType> list = empty;
  RaceType GetId() const { return raceType; }
  FIELDS(raceType, list)
  COLUMNS(raceType, lenient(untilEmpty(list)))
};
struct MonsterInitialItemTable : DataTable<MonsterInitialItemData> {
  List<ItemType> getItems(RaceType race) const;  // absent if there is no row
};
struct MonsterInitialEquipTable : MonsterInitialItemTable {};
struct MonsterInitialCostumeTable : MonsterInitialItemTable {
  bool Check(RaceType race, const List<ItemType>& chosen) const;
};

// Additional flags for all items of a type, besides those of its ItemTable row.
struct ItemFlagData : CSVTableData {
  ItemType id{};
  List<ItemFlag> flags;
  FIELDS(named("disabledKindType", id), flags)
  COLUMNS(id, filledCells(flags))
};
class ItemFlagTable : public DataTable<ItemFlagData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;  // adds the flags to the rows of ItemTable
};

struct MaterialTypeData : CSVTableData {
  ItemType id{};
  MaterialType materialType{};
  FIELDS(named("name", id), materialType)
};
struct MaterialTypeTable : DataTable<MaterialTypeData> {};

// The object that an item of the kind TempObject places on the field.
struct ItemTempObjectData : CSVTableData {
  ItemType id{};
  float reuseTime = 1;   // seconds until the next one can be placed
  float remainTime = 1;  // seconds until the object disappears
  Text resourcePath;
  int GetIdNum() const { return int(id); }
  FIELDS(id, reuseTime, remainTime, resourcePath)
};
struct ItemTempObjectTable : DataTable<ItemTempObjectData> {};

}  // namespace KelvoBattleLib
