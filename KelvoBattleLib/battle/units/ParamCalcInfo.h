#pragma once
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace KelvoBattleLib {

class MonsterAbilityContext;

ENUM(ParameterCalcType, Sum, Max);

// Formula that combines up to three abilities, each with a factor, into one number.
struct ParamCalcInfo {
  ParameterCalcType calcType{};
  MonsterAbilityType refAbility1 = MonsterAbilityType::None;
  MonsterAbilityType refAbility2 = MonsterAbilityType::None;
  MonsterAbilityType refAbility3 = MonsterAbilityType::None;
  float param1 = 0, param2 = 0, param3 = 0;

  float calcResult(const MonsterAbilityContext& context) const;  // at least 0 for Max
};

}  // namespace KelvoBattleLib
