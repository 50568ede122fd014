/*
 * Reads ability values that span several lines, one per grade, and looks up values and
 * efficiencies. Both lookups fall back to an entry for None before they use a fixed default.
 */
#include "KelvoBattleLib/tables/items/ItemAbilityTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(GotchaEfficiencyData)
TABLES(AbilityLevelValueTable, AbilityTierValueTable, GotchaEfficiencyTable)

void AbilityValueData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s("abilType", abilType);
  if (!s.reading()) {
    bool first = true;
    for (auto [number, set] : valuesByGrade) {
      // The ability type is written once, so only the second and later grades start a new line.
      if (!std::exchange(first, false)) line.nextLine();
      auto grade = GradeType(number);
      s("grade", grade);
      for (float& value : asMutable(set).values) s("value", value);
    }
    return;
  }
  // The first line is already current when reading starts, so it is handled before moving on.
  do {
    GradeType grade{};
    s("grade", grade);
    auto set = make<AbilityValueSet>();
    // Every list gets its full length up front, since the loop below reads exactly that many
    // cells.
    set->values = List<float>::filled(steps_, 0);
    for (float& value : set->values) s("value", value);
    valuesByGrade.add(int(grade), set);
  } while (line.nextLine());
}

float AbilityValueData::GetValue(GradeType grade, int idx) const {
  auto set = valuesByGrade.get(int(grade), valuesByGrade.get(int(GradeType::None)));
  return set ? set->values.get(idx) : 0;
}

float GotchaEfficiencyTable::GetEfficiency(MonsterAbilityType abilityType, int levelDiff) const {
  auto row = Get(abilityType);
  // The row for None covers abilities without a row of their own.
  if (!row) row = Get(MonsterAbilityType::None);
  return row ? row->efficiencies.getClamped(levelDiff) : 1;
}

}  // namespace KelvoBattleLib
