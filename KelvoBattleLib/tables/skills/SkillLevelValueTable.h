#pragma once
#include <variant>

#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct SkillData;
struct SkillLevelValueColumn;

// Value that a skill has at one level in place of that of its row. A value of 0 can't be told from none.
class SkillLevelValue {
 public:
  using Value = std::variant<int32_t, float, List<float>, Ref<Amount>>;

  SkillLevelValue() = default;
  SkillLevelValue(const SkillLevelValueColumn& column, uint8_t operNum);

  std::string_view key() const;  // "damageOp.dmgRate"; screens have a text for it
  // The operation that it changes: 0, 1, or 2 for the one on the user. 99 for a value of the skill itself.
  uint8_t operNum() const { return operNum_; }
  std::string dispvalue() const;
  bool isNull() const;
  void Apply(SkillData& skill) const;  // throws when the skill has no place for it
  void sync(ISynchronizer& s);

 private:
  const SkillLevelValueColumn* column_ = nullptr;
  uint8_t operNum_ = 0;
  Value value_;
};

// All of them for one level, in the order in which they apply.
struct SkillLevelValueSetters : Record {
  List<SkillLevelValue> values = empty;

  void Apply(SkillData& skill) const;  // logs those that the skill has no place for
  void sync(ISynchronizer& s) override;
};

struct SkillLevelValueData : CSVTableDataMultiLine {
  RaceType raceType;
  int skillType = 0;
  List<Ref<const SkillLevelValueSetters>> settersByLevel = empty;  // from level 1 on; none for a level that has no line
  FIELDS(raceType, skillType, settersByLevel)

  Text GetId() const;  // that of the skill
  Ref<const SkillLevelValueSetters> getLevel(int level) const { return settersByLevel.get(level - 1); }
};

struct SkillLevelValueTable : DataTable<SkillLevelValueData> {
  Ptr<const SkillLevelValueData> getValue(RaceType raceType, int skillType) const;
  int getMaxLevel(RaceType raceType, int skillType) const;  // 0 for a skill without levels
};

}  // namespace KelvoBattleLib
