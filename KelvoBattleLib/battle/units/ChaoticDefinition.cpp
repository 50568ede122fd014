#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"

namespace KelvoBattleLib {

ChaoticDefinition::ChaoGrade ChaoticDefinition::GetCalcChaoStep(int) { throw Error("not built"); }
uint32_t ChaoticDefinition::GetCalcChaoReleaseTime(int) { throw Error("not built"); }
uint32_t ChaoticDefinition::GetCalcChaoReleaseTime(ChaoGrade) { throw Error("not built"); }
void ChaoticDefinition::CalcChaoPenalty(ChaoGrade, const OnPenalty&) { throw Error("not built"); }
void ChaoticDefinition::CalcChaoPenalty(int, const OnPenalty&) { throw Error("not built"); }
float ChaoticDefinition::Convert100ToNormalizedRatio(int) { throw Error("not built"); }
bool ChaoticDefinition::IsChaotic(const MonsterInfo&, bool) { throw Error("not built"); }
bool ChaoticDefinition::IsChaotic(const Monster&, bool) { throw Error("not built"); }

}  // namespace KelvoBattleLib
