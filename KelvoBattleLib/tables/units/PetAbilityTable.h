#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// The buffs that a pet or vehicle gives its owner at one level.
struct PetAbilityUnit : Record {
  int level = 0;
  List<Ref<const SkillBuffUnit>> buffs;
  FIELDS(level, buffs)
  COLUMNS(level, upTo<10>(buffs))
};

struct PetAbilityData : CSVTableDataMultiLine {
  Text id = "";
  int finalLevel = 0;
  Dict<int, Ref<const PetAbilityUnit>> units = empty;  // by level
  bool isValid() const { return !id.isEmpty(); }
  FIELDS(named("name", id), finalLevel, named("petAbilityDic", units))
  COLUMNS(id, unused<20>(), lines(units, &PetAbilityUnit::level, Repeated::First))
  void afterColumns() override;

  Ptr<const PetAbilityUnit> getData(int level) const;  // defaults to the highest level
};

struct PetAbilityTable : DataTable<PetAbilityData> {
  Ptr<const PetAbilityUnit> getPetAbilityData(const Text& id, int level) const;
};

// The abilities of vehicles, in the same format as those of pets.
struct VehicleAbilityData : PetAbilityData {};
struct VehicleAbilityTable : DataTable<VehicleAbilityData> {
  Ptr<const PetAbilityUnit> getVehicleAbilityData(const Text& id, int level) const;
};

}  // namespace KelvoBattleLib
