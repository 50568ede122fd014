#include "KelvoBattleLib/tables/units/PetAbilityTable.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(PetAbilityUnit)
TABLES(PetAbilityTable, VehicleAbilityTable)

void PetAbilityData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s("id", id);
  if (!s.reading()) {
    line.skip(20);
    List<Ref<PetAbilityUnit>> sorted = empty;
    for (auto [level, unit] : units) sorted.add(unit);
    std::ranges::sort(sorted, {}, [](auto& unit) { return unit->level; });
    for (auto& unit : sorted) line.nextLine(), s("level", unit->level), unit->sync(s);
    return;
  }
  while (line.nextLine()) {
    auto unit = make<PetAbilityUnit>();
    s("level", unit->level);
    if (units.has(unit->level)) continue;  // the first line of a level counts
    unit->sync(s);
    finalLevel = std::max(finalLevel, unit->level);
    units.add(unit->level, unit);
  }
}

Ptr<const PetAbilityUnit> PetAbilityData::getData(int level) const {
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
