#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"

// Names and colours of player killers, by their grade or number of kills.
namespace Kelvo::ChaoDescTool {

Text buildGradeName(const Text& gradeKey);  // "grade_1" to "grade_5"
Text buildGradeColor(const Text& gradeKey);
Text GetCalcChaoNameHexColor(ChaoticDefinition::ChaoGrade step, const Text& otherwise);
Text GetCalcChaoNameHexColor(int killCount, const Text& otherwise);
Text GetCalcChaoNickName(ChaoticDefinition::ChaoGrade step);  // empty for peaceful players
Text GetCalcChaoNickName(int killCount);
// Returns the name in the colour of the grade, or unchanged if `plain` is set.
Text ConvertTextToColorText(const Text& name, ChaoticDefinition::ChaoGrade step, bool plain, const Text& otherwise);

}  // namespace Kelvo::ChaoDescTool
