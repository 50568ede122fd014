#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct Amount;
struct MonsterShield;
struct SkillBuffUnit;
}  // namespace KelvoBattleLib

// Names and descriptions of units.
namespace Kelvo::MonsterDescTool {

Text BuildName(RaceType race);
Text BuildName(const Text& race);                      // also of "kind.race", where the race alone may have a name
Text BuildCastleBattleTowerName(const Text& towerId);  // "tower_7"
Text BuildStateName(MonsterStateType state, bool returnNull);
Text BuildAbilityTypeName(MonsterAbilityType type);
Text BuildJobName(JobType job);
std::string BuildAmount(const Ref<const Amount>& amount);  // with a space before it; empty for none
std::string BuildBufText(const SkillBuffUnit& unit);
std::string BuildShield(const MonsterShield& shield);

}  // namespace Kelvo::MonsterDescTool
