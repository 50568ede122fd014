#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"

// Names and colours of players who kill players: by the step that they have reached, or by their kills.
namespace Kelvo::ChaoDescTool {

Text buildGradeName(const Text& gradeKey);  // "grade_1" to "grade_5"
Text buildGradeColor(const Text& gradeKey);
Text GetCalcChaoNameHexColor(ChaoticDefinition::ChaoGrade step, const Text& otherwise);
Text GetCalcChaoNameHexColor(int killCount, const Text& otherwise);
Text GetCalcChaoNickName(ChaoticDefinition::ChaoGrade step);  // empty for peaceful ones
Text GetCalcChaoNickName(int killCount);
// With its colour, unless it must stay plain.
Text ConvertTextToColorText(const Text& name, ChaoticDefinition::ChaoGrade step, bool plain, const Text& otherwise);

}  // namespace Kelvo::ChaoDescTool
