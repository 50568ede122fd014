/*
 * Finds the buffs of a pet or vehicle by id and level. Both tables leave the choice of level to
 * getData, which relies on the finalLevel computed after loading.
 */
#include "KelvoBattleLib/tables/units/PetAbilityTable.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(PetAbilityUnit, PetAbilityData)
TABLES(PetAbilityTable, VehicleAbilityTable)

void PetAbilityData::afterColumns() {
  for (auto [level, unit] : units) finalLevel = std::max(finalLevel, level);
}

Ptr<const PetAbilityUnit> PetAbilityData::getData(int level) const {
  // With levels 1 and 5, level 3 gives 5. Without any levels, finalLevel stays 0 and the result is
  // null.
  return units.get(level, units.get(finalLevel)).get();
}

Ptr<const PetAbilityUnit> PetAbilityTable::getPetAbilityData(const Text& id, int level) const {
  auto row = Get(id);
  return row ? row->getData(level) : nullptr;
}

Ptr<const PetAbilityUnit> VehicleAbilityTable::getVehicleAbilityData(const Text& id, int level) const {
  auto row = Get(id);
  return row ? row->getData(level) : nullptr;
}

}  // namespace KelvoBattleLib
