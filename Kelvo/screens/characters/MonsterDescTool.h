#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Names and descriptions of units.
namespace Kelvo::MonsterDescTool {

Text BuildName(RaceType race);
Text BuildName(const Text& race);                      // also of "kind.race", where the race alone may have a name
Text BuildCastleBattleTowerName(const Text& towerId);  // "tower_7"

}  // namespace Kelvo::MonsterDescTool
