#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// Growth of an item's ability with each step of improving it, in fractions of its amount: a list for each grade.
struct AbilityValueData : CSVTableDataMultiLine {
  MonsterAbilityType abilType = MonsterAbilityType::None;
  Dict<int, Ref<const AbilityValueSet>> valuesByGrade = empty;
  MonsterAbilityType GetId() const { return abilType; }
  FIELDS(abilType, named("idxByGrades", valuesByGrade))

  float GetValue(GradeType grade, int idx) const;  // a grade without a list has that of GradeType::None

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
struct AbilityLevelValueTable : AbilityValueTable<AbilityLevelValueData> {};  // by strengthen level
struct AbilityTierValueTable : AbilityValueTable<AbilityTierValueData> {};    // by tier

// How much of an ability is left of an item from a gotcha, by the levels that its owner lacks.
struct GotchaEfficiencyData : CSVTableData {
  MonsterAbilityType type = MonsterAbilityType::None;  // None for all abilities without a row
  List<float> efficiencies;
  MonsterAbilityType GetId() const { return type; }
  bool isValid() const { return true; }
  FIELDS(type, efficiencies)
  COLUMNS(required(type), untilEmpty<200>(efficiencies))
};

struct GotchaEfficiencyTable : DataTable<GotchaEfficiencyData> {
  float GetEfficiency(MonsterAbilityType abilityType, int levelDiff) const;  // 1 without any row for it
};

}  // namespace KelvoBattleLib
