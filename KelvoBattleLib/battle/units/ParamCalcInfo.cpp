/*
 * Computes one number from three abilities, each times its own factor.
 */
#include "KelvoBattleLib/battle/units/ParamCalcInfo.h"

#include <algorithm>

#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"

namespace KelvoBattleLib {

float ParamCalcInfo::calcResult(const MonsterAbilityContext& context) const {
  float a = context.getAbility(refAbility1) * param1;
  float b = context.getAbility(refAbility2) * param2;
  float c = context.getAbility(refAbility3) * param3;
  switch (calcType) {
    case ParameterCalcType::Sum:
      return a + b + c;
    case ParameterCalcType::Max:
      // The 0 is a lower limit: -5, -2 and -1 give 0 here, but -8 as a sum.
      return std::max({0.f, a, b, c});
    default:
      return 0;
  }
}

}  // namespace KelvoBattleLib
