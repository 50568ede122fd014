/*
 * Looks up the base abilities of a class by level and builds the curves that reduce high ability
 * values. A curve is read as pairs of limit and rate, which AddSection chains into sections;
 * Revise then finds the section of a value and calculates with it.
 */
#include "KelvoBattleLib/tables/units/AbilityTables.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(BaseAbilityData, AbilityReviseSection, AbilityIconData)
TABLES(BaseAbilityTable, AbilityReviseTable, AbilityIconTable)

BaseAbilityTable::BaseAbility BaseAbilityTable::calcBaseAbility(BaseAbilityClassType classType, int level) const {
  BaseAbility ability;
  if (auto row = Get(classType)) {
    ability.main = row->mainBaseAbility;
    // The check for an empty list keeps the upper bound of the clamp from being -1. Levels without
    // a line have a null entry and leave the zeros.
    if (auto& levels = row->levelTable; !levels.isEmpty())
      if (auto& values = levels[std::clamp(level, 0, levels.size() - 1)]) ability.values = *values;
  }
  return ability;
}

void AbilityReviseData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  if (!s.reading()) {
    s("type", type);
    // Starts at 1, since section 0 is added by AddSection and has no cells in the table.
    for (int i = 1; i < sections.size(); ++i)
      s.all("limit, rate", asMutable(sections[i]).limit, asMutable(sections[i]).rate);
    return;
  }
  s("type", type);
  while (!Cells::of(s).atLineEnd()) {
    float limit = -1, rate = 0;
    s.all("limit, rate", limit, rate);
    if (limit < 0 || rate == 0) break;
    AddSection(limit, rate);
  }
}

void AbilityReviseData::AddSection(float limit, float rate) {
  // The section from 0 with rate 1 keeps values up to the first limit unchanged.
  if (sections.isEmpty()) asMutable(sections.add(make<AbilityReviseSection>())).rate = 1;
  auto section = make<AbilityReviseSection>();
  section->limit = limit;
  // For 100,0.5,200,0.25 the sections start at the values 100 and 100 + 100 * 0.5 = 150, so the
  // curve has no jumps.
  section->accumedValue = sections.last()->Calc(limit);
  section->rate = rate;
  sections.add(section);
}

Ptr<const AbilityReviseSection> AbilityReviseData::FindSection(float org) const {
  // Needs ascending limits. The section before the first higher limit is the one wanted; a
  // negative value has none before it and is clamped to the first.
  auto next = std::ranges::upper_bound(sections, org, {}, [](auto& section) { return section->limit; });
  return sections.getClamped(int(next - sections.begin()) - 1).get();
}

float AbilityReviseData::Revise(float org) const {
  auto section = FindSection(org);
  return section ? section->Calc(org) : org;
}

}  // namespace KelvoBattleLib
