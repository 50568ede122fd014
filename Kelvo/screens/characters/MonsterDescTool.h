#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Names and descriptions of units.
namespace Kelvo::MonsterDescTool {

Text BuildName(RaceType race);

}  // namespace Kelvo::MonsterDescTool
