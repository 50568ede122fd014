#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"

// Names and colours of players who kill players.
namespace Kelvo::ChaoDescTool {

Text GetCalcChaoNameHexColor(ChaoticDefinition::ChaoGrade step, const Text& otherwise);
// With its colour, unless it must stay plain.
Text ConvertTextToColorText(const Text& name, ChaoticDefinition::ChaoGrade step, bool plain, const Text& otherwise);

}  // namespace Kelvo::ChaoDescTool
