#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace engine {
class Node;
}
namespace KelvoBattleLib {
struct Amount;
struct MonsterShield;
struct SkillBuffUnit;
}  // namespace KelvoBattleLib

// Names and descriptions of units, jobs, states and abilities.
namespace Kelvo::MonsterDescTool {

// --- units

Text BuildName(RaceType race);
Text BuildName(const Text& race);  // for "kind.race", falls back to the name of the race
Text BuildName(const MonsterInfo& unit);
Text BuildName(const Monster& unit);  // the player's name, if the unit has one
std::string BuildNameWithLevel(const MonsterInfo& unit);
Text BuildDesc(RaceType race);
Text BuildRaceGroupName(const Text& group);
Text BuildClassName(BaseAbilityClassType classType);
Text BuildRaceBonus(const MonsterInfo& unit);  // always empty: no race has a bonus yet
std::string BuildMagicAttrName(AttributeType attribute);
std::string BuildMagicAttrName(const MonsterInfo& unit);  // for the unit's race; empty if the race is unknown
std::string_view GetMagicAttrIconName(AttributeType attribute);

// --- jobs, masteries and other categories

Text BuildJobName(JobType job);
Text BuildJobDesc(JobType job);
Text BuildMasteryName(int mastery);
Text BuildMasteryDesc(int mastery);
Text BuildItemCraftCategory(const Text& category);
Text BuildCastleBattleTowerName(int tower);
Text BuildCastleBattleTowerName(const Text& towerId);  // "tower_7"
Text BuildFriendType(FriendType type);
Text BuildPrefName(int tendency);
Text BuildShowDownTier(RankTierType tier);

// --- states and abilities

Text BuildStateName(MonsterStateType state, bool returnNull);
// Adds the maximum if showMaxVal is set and the ability has one.
Text BuildAbilityTypeName(MonsterAbilityType type, bool showMaxVal = false);
std::string BuildAmount(const Ref<const Amount>& amount);  // starts with a space; empty for null
// Formats an ability as the character window shows it. Factors, such as resistances, are shown as their difference from
// 100%, unless isInc says that the value is an increase.
std::string BuildAbilityValue(MonsterAbilityType type, float value, bool isInc);
std::string BuildBufText(const SkillBuffUnit& unit);
std::string BuildShield(const MonsterShield& shield);

// Shows the name and value of an ability.
void SetText(Live<Label> name, Live<Label> value, MonsterAbilityType type, float number, bool isInc, bool showMaxVal);
// The part of the amount that exceeds `base` is shown in brackets, unless finalOnly is set.
void SetText(Live<Label> name, Live<Label> value, MonsterAbilityType type, const Amount& amount, float base,
             bool finalOnly);
void SetAmountMinMaxText(Live<Label> label, const Amount& min, const Amount& max);
void setAbilityIcon(Live<Image> icon, MonsterAbilityType type);
void SetGrade(int grade, Node& stars);  // shows only the child "1" to "5", for grade 0 to 4

}  // namespace Kelvo::MonsterDescTool
