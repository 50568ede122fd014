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

// Names and descriptions of units, and of what they can do.
namespace Kelvo::MonsterDescTool {

// --- units

Text BuildName(RaceType race);
Text BuildName(const Text& race);  // also of "kind.race", where the race alone may have a name
Text BuildName(const MonsterInfo& unit);
Text BuildName(const Monster& unit);  // that of the player, if there is one
std::string BuildNameWithLevel(const MonsterInfo& unit);
Text BuildDesc(RaceType race);
Text BuildRaceGroupName(const Text& group);
Text BuildClassName(BaseAbilityClassType classType);
Text BuildRaceBonus(const MonsterInfo& unit);  // nobody has one yet
std::string BuildMagicAttrName(AttributeType attribute);
std::string BuildMagicAttrName(const MonsterInfo& unit);  // of its race; empty for an unknown one
std::string_view GetMagicAttrIconName(AttributeType attribute);

// --- what they have learned, and whom they know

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
Text BuildAbilityTypeName(MonsterAbilityType type, bool showMaxVal = false);  // with its cap, if it has one
std::string BuildAmount(const Ref<const Amount>& amount);                     // with a space before it; empty for none
// An ability as the character window has it. An increase, or what items give, isn't measured from 100%.
std::string BuildAbilityValue(MonsterAbilityType type, float value, bool isInc);
std::string BuildBufText(const SkillBuffUnit& unit);
std::string BuildShield(const MonsterShield& shield);

// The name and the value of an ability.
void SetText(Live<Label> name, Live<Label> value, MonsterAbilityType type, float number, bool isInc, bool showMaxVal);
// What is more than the base stands behind the value, unless only the end counts.
void SetText(Live<Label> name, Live<Label> value, MonsterAbilityType type, const Amount& amount, float base,
             bool finalOnly);
void SetAmountMinMaxText(Live<Label> label, const Amount& min, const Amount& max);
void setAbilityIcon(Live<Image> icon, MonsterAbilityType type);
void SetGrade(int grade, Node& stars);  // shows one of the children "1" to "5", from grade 0 on

}  // namespace Kelvo::MonsterDescTool
