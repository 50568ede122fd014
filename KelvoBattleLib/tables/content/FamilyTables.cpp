/*
 * Completes family rows after their columns are read, and derives buff lists, partial copies and
 * lookups by relation from them.
 */
#include "KelvoBattleLib/tables/content/FamilyTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(FamilyData, FamilyTreeData)
TABLES(FamilyTable, FamilyTreeTable)

// Buffs without an amount get 0 points.
void FamilyData::afterColumns() {
  for (auto& buff : buffs)
    if (buff->amount->type == Amount::Type{}) asMutable(buff).amount = Amount::Point(0);
}

FamilyData::RequireSkill FamilyData::GetRequireInfo() const {
  RequireSkill info;
  for (auto& buff : buffs) {
    // Each pass overwrites the type, while the units accumulate: two buffs give the type of the
    // second and both units. Without buffs, the type keeps its initial value.
    info.abilityType = buff->abilityType;
    info.units.add(make<SkillBuffUnit>(*buff));
  }
  return info;
}

Ref<FamilyData> FamilyData::Clone() const {
  auto copy = make<FamilyData>();
  copy->relationicon = relationicon;
  return copy;
}

FamilyTable::Rows FamilyTable::GetSkills() const {
  Rows rows = empty;
  for (auto [id, row] : GetAll()) rows.add(row.get());
  return rows;
}

Ref<FamilyTreeData> FamilyTreeData::Clone() const {
  auto copy = make<FamilyTreeData>();
  copy->id = id;
  return copy;
}

Ptr<const FamilyTreeData> FamilyTreeTable::GetByRelation(int relationType) const {
  // Goes through the rows until the first match; null means that no row has the relation.
  for (auto [id, row] : GetAll())
    if (row->relationType == relationType) return row.get();
  return nullptr;
}

}  // namespace KelvoBattleLib
