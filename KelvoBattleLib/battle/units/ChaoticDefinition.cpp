/*
 * Derives a grade from a number of kills, and from the grade a release time and penalties.
 * IsChaotic() counts no kills but reads the grade stored in the unit's info.
 */
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"

#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

ChaoticDefinition::ChaoGrade ChaoticDefinition::GetCalcChaoStep(int killCount) {
  constexpr int maxKills[] = {0, 10, 30, 50, 100};  // maximum of each grade except the last
  int step = 0;
  // Each exceeded maximum adds one: 30 kills exceed 0 and 10 and give Step_2, 31 give Step_3.
  for (int kills : maxKills) step += killCount > kills;
  return ChaoGrade(step);
}

uint32_t ChaoticDefinition::GetCalcChaoReleaseTime(int killCount) {
  return GetCalcChaoReleaseTime(GetCalcChaoStep(killCount));
}

uint32_t ChaoticDefinition::GetCalcChaoReleaseTime(ChaoGrade step) {
  constexpr uint32_t hour = 3600;
  // Doubles per grade, from 1 hour for Step_1 to 16 for Step_5. The range check also keeps None
  // from shifting by -1.
  return step >= ChaoGrade::Step_1 && step <= ChaoGrade::Step_5 ? hour << (int(step) - 1) : 0;
}

// Lower grades never call onPenalty.
void ChaoticDefinition::CalcChaoPenalty(ChaoGrade step, const OnPenalty& onPenalty) {
  if (step == ChaoGrade::Step_5) onPenalty(100, 50);
  if (step == ChaoGrade::Step_4) onPenalty(50, 30);
}

void ChaoticDefinition::CalcChaoPenalty(int killCount, const OnPenalty& onPenalty) {
  CalcChaoPenalty(GetCalcChaoStep(killCount), onPenalty);
}

float ChaoticDefinition::Convert100ToNormalizedRatio(int ratio) { return float(ratio) / 100; }

bool ChaoticDefinition::IsChaotic(const MonsterInfo& info, bool aggressive) {
  return info.chaoGrade >= (aggressive ? ChaoGrade::Step_1 : ChaoGrade::Step_2) && info.chaoGrade <= ChaoGrade::Step_5;
}

bool ChaoticDefinition::IsChaotic(const Monster& monster, bool aggressive) {
  return IsChaotic(monster.getInfo(), aggressive);
}

}  // namespace KelvoBattleLib
