#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
class SkillLevelValue;
}

// Names and descriptions of skills, with values computed for the caster.
namespace Kelvo::SkillDescTool {

Text buildName(RaceType race, int skillType);
Text buildName(const SkillData& skill);
std::string buildDesc(const MonsterInfo& caster, const SkillData& skill);
std::string buildDesc(const MonsterAbilityContext& caster, const SkillData& skill);

// Replaces the placeholders of a description: "Deals {oper0.damageOp.dmgRate} damage". Those that can't be read are
// shown in red.
std::string skillDataFmtString(const MonsterInfo& caster, const SkillData& skill, const Text& pattern);
std::string skillDataFmtString(const MonsterAbilityContext& caster, const SkillData& skill, const Text& pattern);
// Returns the text for a placeholder, which is passed with its braces. "(1)" or "(2)" in it sets the number of
// decimals, but only few placeholders support that.
std::string getValueFromSkillData(const MonsterAbilityContext& caster, const SkillData& skill, std::string placeholder);

// Format a number without its sign. Whole numbers have no decimals, others at most 5.
std::string colored(const Colour& colour, float number, int places);
std::string coloredPercent(const Colour& colour, float rate, int places);
std::string coloredString(const Colour& colour, std::string_view text);
Text getAttrIcon(AttributeType attribute);  // tag of an icon in the label's sprite sheet, or empty

std::string buildLevelEffect(const SkillData& skill, int levelIdx);  // describes what this level changes
void Append(std::string& text, const SkillLevelValue* value);
Text doBuildLevelValue(const SkillLevelValue& value);
constexpr bool checkTypeAsAnd(int mark, int compare) { return (mark & compare) == compare; }

}  // namespace Kelvo::SkillDescTool
