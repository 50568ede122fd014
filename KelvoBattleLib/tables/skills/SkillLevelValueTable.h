#pragma once
#include <variant>

#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct SkillData;
struct SkillLevelValueColumn;

// A value that replaces one of the skill's own values at a certain level. 0 stands for no value.
class SkillLevelValue {
 public:
  using Value = std::variant<int32_t, float, List<float>, Ref<Amount>>;

  SkillLevelValue() = default;
  SkillLevelValue(const SkillLevelValueColumn& column, uint8_t operNum);

  std::string_view key() const;  // such as "damageOp.dmgRate"; also the key of its localized name
  // The number of the operation that the value belongs to: 0, 1, or 2 for the operation on the user. 99 if it belongs
  // to the skill itself.
  uint8_t operNum() const { return operNum_; }
  std::string dispvalue() const;
  bool isNull() const;
  void Apply(SkillData& skill) const;  // throws if the skill has no such member
  void sync(ISynchronizer& s);

 private:
  const SkillLevelValueColumn* column_ = nullptr;
  uint8_t operNum_ = 0;
  Value value_;
};

// The values of a skill for one level, in the order in which they are applied.
struct SkillLevelValueSetters : Record {
  List<SkillLevelValue> values = empty;

  void Apply(SkillData& skill) const;  // logs the values that can't be applied
  void sync(ISynchronizer& s) override;
};

struct SkillLevelValueData : CSVTableDataMultiLine {
  RaceType raceType;
  int skillType = 0;
  List<Ref<const SkillLevelValueSetters>> settersByLevel = empty;  // from level 1; null for a level without a line
  FIELDS(raceType, skillType, settersByLevel)

  Text GetId() const;  // the id of the skill
  Ref<const SkillLevelValueSetters> getLevel(int level) const { return settersByLevel.get(level - 1); }
};

struct SkillLevelValueTable : DataTable<SkillLevelValueData> {
  Ptr<const SkillLevelValueData> getValue(RaceType raceType, int skillType) const;
  int getMaxLevel(RaceType raceType, int skillType) const;  // 0 if the skill has no levels
};

}  // namespace KelvoBattleLib
