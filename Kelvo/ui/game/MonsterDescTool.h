#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace engine {
class Image;
class Label;
}  // namespace engine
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
// An ability as the character window has it. An increase, or what items give, isn't measured from 100%.
std::string BuildAbilityValue(MonsterAbilityType type, float value, bool isInc);
std::string BuildBufText(const SkillBuffUnit& unit);
std::string BuildShield(const MonsterShield& shield);

// The name and the value of an ability. What is more than the base stands behind it, unless only the end counts.
void SetText(Live<Label> name, Live<Label> value, MonsterAbilityType type, const Amount& amount, float base,
             bool finalOnly);
void SetAmountMinMaxText(Live<Label> label, const Amount& min, const Amount& max);
void setAbilityIcon(Live<Image> icon, MonsterAbilityType type);

}  // namespace Kelvo::MonsterDescTool
