#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
class SkillLevelValue;
}

// Names and descriptions of skills, with the caster's own numbers in them.
namespace Kelvo::SkillDescTool {

Text buildName(RaceType race, int skillType);
Text buildName(const SkillData& skill);
std::string buildDesc(const MonsterInfo& caster, const SkillData& skill);
std::string buildDesc(const MonsterAbilityContext& caster, const SkillData& skill);

// Fills the places of a description: "Deals {oper0.damageOp.dmgRate} damage". What can't be read shows in red.
std::string skillDataFmtString(const MonsterInfo& caster, const SkillData& skill, const Text& pattern);
std::string skillDataFmtString(const MonsterAbilityContext& caster, const SkillData& skill, const Text& pattern);
// Text for one place, with its braces. "(1)" or "(2)" in it asks for decimals, which only few places heed.
std::string getValueFromSkillData(const MonsterAbilityContext& caster, const SkillData& skill, std::string placeholder);

// Numbers without their sign; whole ones never show decimals, others at most 5.
std::string colored(const Colour& colour, float number, int places);
std::string coloredPercent(const Colour& colour, float rate, int places);
std::string coloredString(const Colour& colour, std::string_view text);
Text getAttrIcon(AttributeType attribute);  // a picture of the label's sheet, or empty

std::string buildLevelEffect(const SkillData& skill, int levelIdx);  // what that level changes
void Append(std::string& text, const SkillLevelValue* value);
Text doBuildLevelValue(const SkillLevelValue& value);
constexpr bool checkTypeAsAnd(int mark, int compare) { return (mark & compare) == compare; }

}  // namespace Kelvo::SkillDescTool
