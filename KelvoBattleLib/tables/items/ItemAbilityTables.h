#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// How much an item's ability increases with each improvement, as a fraction of its base amount. One list per grade.
struct AbilityValueData : CSVTableDataMultiLine {
  MonsterAbilityType abilType = MonsterAbilityType::None;
  Dict<int, Ref<const AbilityValueSet>> valuesByGrade = empty;
  MonsterAbilityType GetId() const { return abilType; }
  FIELDS(abilType, named("idxByGrades", valuesByGrade))

  float GetValue(GradeType grade, int idx) const;  // grades without a list use the one of GradeType::None

 protected:
  explicit AbilityValueData(int steps) : steps_(steps) {}

 private:
  const int steps_;
};
struct AbilityLevelValueData : AbilityValueData {
  AbilityLevelValueData() : AbilityValueData(16) {}
};
struct AbilityTierValueData : AbilityValueData {
  AbilityTierValueData() : AbilityValueData(11) {}
};

template <class Row>
struct AbilityValueTable : DataTable<Row> {
  float getValue(MonsterAbilityType type, GradeType grade, int idx) const {
    auto row = this->Get(type);
    return row ? row->GetValue(grade, idx) : 0;
  }
};
struct AbilityLevelValueTable : AbilityValueTable<AbilityLevelValueData> {};  // by strengthening level
struct AbilityTierValueTable : AbilityValueTable<AbilityTierValueData> {};    // by tier

// The fraction of an ability that an item from a gotcha still gives if its owner's level is too low. Indexed by the
// number of missing levels.
struct GotchaEfficiencyData : CSVTableData {
  MonsterAbilityType type = MonsterAbilityType::None;  // None applies to all abilities without a row
  List<float> efficiencies;
  MonsterAbilityType GetId() const { return type; }
  bool isValid() const { return true; }
  FIELDS(type, efficiencies)
  COLUMNS(required(type), untilEmpty<200>(efficiencies))
};

struct GotchaEfficiencyTable : DataTable<GotchaEfficiencyData> {
  float GetEfficiency(MonsterAbilityType abilityType, int levelDiff) const;  // 1 if no row applies
};

}  // namespace KelvoBattleLib
