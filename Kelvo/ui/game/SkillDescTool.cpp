/*
 * Turns skill texts with placeholders in braces into rich text, with numbers worked out for a
 * caster. skillDataFmtString copies the plain parts and hands each placeholder to
 * getValueFromSkillData, which takes off the mark for decimals and looks for the rest in three
 * tables: for the skill, its projectile and its operations. A table row holds the function that
 * reads the value and the form in which show prints it. A placeholder without a row stays in the
 * text, while a failed read becomes a red marker, so the rest of the description remains readable.
 */
#include "Kelvo/ui/game/SkillDescTool.h"

#include <algorithm>
#include <cmath>

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/UIUtil.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace Kelvo::SkillDescTool {

// The tests look for these colours as #CC6600 and #FF0000, so a change here needs one there.
static constexpr Colour valueColour{0.8f, 0.4f, 0, 1}, errorColour{1, 0, 0, 1};

// The id joins race and type, as in "Crusader.7". Descriptions are looked up by the same kind of
// id, in a table of their own.
Text buildName(RaceType race, int skillType) {
  return LocalStringMgr::getString("skillnames", SkillData::MakeId(race, skillType));
}
Text buildName(const SkillData& skill) { return buildName(skill.raceType, skill.skillType); }

static Text descOf(const SkillData& skill) { return LocalStringMgr::getString("skilldescs", skill.GetId()); }
std::string buildDesc(const MonsterInfo& caster, const SkillData& skill) {
  return skillDataFmtString(caster, skill, descOf(skill));
}
std::string buildDesc(const MonsterAbilityContext& caster, const SkillData& skill) {
  return skillDataFmtString(caster, skill, descOf(skill));
}

// --- colours

static std::string inPlaces(float number, int places, bool decimals) {
  // The inner call writes the pattern for the outer one: doubled braces become single ones, so 2
  // places give "{0:F2}", which prints 12.5 as "12.50".
  return format(format("{{0:F{0}}}", decimals ? std::clamp(places, 0, 5) : 0), number);
}

std::string coloredString(const Colour& colour, std::string_view text) {
  return format("<color=#{0}>{1}</color>", UIUtil::ColorToHex(colour), text);
}

std::string colored(const Colour& colour, float number, int places) {
  number = std::abs(number);
  return coloredString(colour, inPlaces(number, places, GUIHelper::hasDecimalPoint(number)));
}

std::string coloredPercent(const Colour& colour, float rate, int places) {
  // Rounds to two decimals before asking whether there are any. A rate of -0.300001 gives about
  // 30.0001, which becomes 30 and prints as "30%". Without this, a tiny rounding error could turn
  // it into "30.00%".
  auto percent = float(std::nearbyint(double(std::abs(rate) * 100) * 100) / 100);
  return coloredString(colour, inPlaces(percent, places, GUIHelper::hasDecimalPoint(percent)) + "%");
}

Text getAttrIcon(AttributeType attribute) {
  auto icon = LocalStringMgr::getString("attricon", toText(attribute), true);
  return icon.isAbsent() ? Text("") : icon;
}

// --- placeholders of a description

namespace {

using Caster = const MonsterAbilityContext&;
using Skill = const SkillData&;
using Oper = const SkillOperation&;
using Projectile = const ProjectileData&;

// What a table row reads: a number, and a text to put before it, which is empty unless the value
// belongs to an attribute with an icon.
struct Value {
  float number;
  Text icon = "";
  // Takes integers, floats and container sizes alike, so the readers can return a field as it is.
  // Whole numbers above 16,777,216 may lose precision as a float.
  template <class N>
  Value(N n, Text i = "") : number(float(n)), icon(std::move(i)) {}
};

enum Form { Number, Percent };
constexpr int asAsked = -1;  // the placeholder sets the number of decimals

// A row of the tables below. Its reader is a plain function pointer, so the lambdas there can't
// capture anything and get all they need from the part and the caster.
template <class Part>
struct Place {
  // For skills and projectiles this is the whole placeholder with both braces. For operations it
  // is what follows the prefix, so it has just the closing brace.
  std::string_view key;
  Form form;
  int places;
  Value (*read)(const Part&, Caster);
  int opers = 0;  // flags of the operations that support this placeholder
};

// A key with "%" may read the same field as one without. The text decides what the number means:
// 0.3 prints as "0" in the plain form and as "30%" in the other.
constexpr Place<SkillData> skillPlaces[] = {
    {"{maxDist}", Number, 1, [](Skill s, Caster) -> Value { return s.maxDist; }},
    {"{applyAreaWidth}", Number, 1, [](Skill s, Caster) -> Value { return s.applyAreaWidth; }},
    {"{applyAreaHeight}", Number, 1, [](Skill s, Caster) -> Value { return s.applyAreaHeight; }},
    {"{maxNumTargets}", Number, 0, [](Skill s, Caster) -> Value { return s.maxNumTargets; }},
    {"{skillData.triggerSubInfo[0]}", Number, 0, [](Skill s, Caster) -> Value { return s.triggerSubInfo[0]; }},
    {"{skillData.triggerSubInfo[1]}", Number, 0, [](Skill s, Caster) -> Value { return s.triggerSubInfo[1]; }},
    {"{skillData.triggerSubInfo[0]%}", Percent, 0, [](Skill s, Caster) -> Value { return s.triggerSubInfo[0]; }},
    {"{skillData.triggerSubInfo[1]%}", Percent, 0, [](Skill s, Caster) -> Value { return s.triggerSubInfo[1]; }},
};

// If the projectile lacks the ext_ part that a row reads, the read throws and the placeholder
// becomes a red marker. Keys are compared exactly, so "multimissle" must keep its spelling for as
// long as texts use it.
constexpr Place<ProjectileData> projectilePlaces[] = {
    {"{proj.arrowrain.radius}", Number, 1, [](Projectile p, Caster) -> Value { return p.ext_ArrowRain->radius; }},
    {"{proj.arrowrain.arrowdmgradius}", Number, 1,
     [](Projectile p, Caster) -> Value { return p.ext_ArrowRain->arrowDmgRadius; }},
    {"{proj.arrowrain.arrownum}", Number, 0, [](Projectile p, Caster) -> Value { return p.ext_ArrowRain->arrowNum; }},
    {"{proj.pierce.dist}", Number, 1, [](Projectile p, Caster) -> Value { return p.ext_Pierce->pierceDist; }},
    {"{proj.pierce.maxhitcount}", Number, 1, [](Projectile p, Caster) -> Value { return p.ext_Pierce->maxHitCount; }},
    {"{proj.multimissle.count}", Number, 0, [](Projectile p, Caster) -> Value { return p.ext_MultiMissile->count; }},
    {"{proj.dot.duration}", Number, 1, [](Projectile p, Caster) -> Value { return p.ext_Dot->duration; }},
    {"{proj.dot.range}", Number, 1, [](Projectile p, Caster) -> Value { return p.ext_Dot->range; }},
    {"{proj.chain.maxbounce}", Number, 0, [](Projectile p, Caster) -> Value { return p.ext_Chain->maxBounce; }},
    {"{proj.chain.dmgradius}", Number, 1, [](Projectile p, Caster) -> Value { return p.ext_Chain->dmgRadius; }},
    {"{proj.mine.checkradius}", Number, 1, [](Projectile p, Caster) -> Value { return p.ext_Mine->check_radius; }},
    {"{proj.mine.explosionradius}", Number, 1,
     [](Projectile p, Caster) -> Value { return p.ext_Mine->explosion_radius; }},
};

// The operations of a skill. Each has its own prefix for placeholders.
enum Opers { First = 1, Second = 2, Self = 4, Both = First | Second };
// The prefix selects the flag that a row needs in its opers. No prefix is the beginning of
// another, so a key fits at most one of them.
constexpr std::pair<std::string_view, Opers> operNames[] = {
    {"{oper0.", First}, {"{oper1.", Second}, {"{operSelf.", Self}};

// Multiplies the caster's attack power for the attribute by the rate: a power of 50 and a rate of
// 2 give 100. It serves damageOp and dotOp, which both have the two fields used here.
template <class Harm>
Value harm(const Harm& op, Caster caster) {
  return {caster.getAttackPower(op.attrType) * op.dmgRate, getAttrIcon(op.attrType)};
}
// Takes the bare value, whether the amount is a rate or a number of points. The form of the row
// decides how it prints.
Value stateUnit(Oper o, int i) { return o.abnormalStateOp->units[i]->amount->val; }
Value shield(Oper o, Caster) { return o.abnormalStateOp->shieldAmount->val; }

constexpr Place<SkillOperation> operPlaces[] = {
    {"timings.Count}", Number, 0, [](Oper o, Caster) -> Value { return o.timings.size(); }, First},
    {"damageOp.dmgRate}", Number, 0, [](Oper o, Caster c) { return harm(*o.damageOp, c); }, Both},
    {"damageOp.bloodsuckingRate%}", Percent, 0, [](Oper o, Caster) -> Value { return o.damageOp->bloodsuckingRate; },
     First},
    {"dotOp.dmgRate}", Number, 1, [](Oper o, Caster c) { return harm(*o.dotOp, c); }, Both},
    {"dotOp.duration}", Number, 1, [](Oper o, Caster) -> Value { return o.dotOp->duration; }, Both},
    {"dotOp.count}", Number, 0, [](Oper o, Caster) -> Value { return o.dotOp->count; }, Both},
    {"abnormalStateOp.successChance}", Percent, 2,
     [](Oper o, Caster) -> Value { return o.abnormalStateOp->successChance; }, First | Self},
    {"abnormalStateOp.keepTime}", Number, 1, [](Oper o, Caster) -> Value { return o.abnormalStateOp->keepTime; }, Both},
    {"abnormalStateOp.shieldAmount}", Number, 0, shield, Both},
    {"abnormalStateOp.shieldAmount%}", Percent, 0, shield, Both},
    {"abnormalStateOp.shieldRate%}", Percent, 0, shield, Both},
    {"abnormalStateOp.units[0].amount}", Number, 1, [](Oper o, Caster) { return stateUnit(o, 0); }, Both},
    {"abnormalStateOp.units[1].amount}", Number, 1, [](Oper o, Caster) { return stateUnit(o, 1); }, Both},
    {"abnormalStateOp.units[0].amount%}", Percent, 2, [](Oper o, Caster) { return stateUnit(o, 0); }, Both | Self},
    {"abnormalStateOp.units[1].amount%}", Percent, 2, [](Oper o, Caster) { return stateUnit(o, 1); }, Both},
    {"abnormalStateOp_onBeAttackedStateDuration}", Number, 1,
     [](Oper o, Caster) -> Value { return o.abnormalStateOp->onBeAttackedStateDuration; }, First},
    {"abnormalStateOp_onBeAttackedStateDuration}", Number, 0,
     [](Oper o, Caster) -> Value { return o.abnormalStateOp->onBeAttackedStateDuration; }, Second},
    {"healOp.amount}", Number, 0, [](Oper o, Caster) -> Value { return o.healOp->amount->val; }, First},
    {"healOp.amount%}", Percent, 0, [](Oper o, Caster) -> Value { return o.healOp->amount->val; }, First},
    {"warpOp.dist}", Number, 1, [](Oper o, Caster) -> Value { return o.warpOp->dist; }, First},
    {"warpOp.duration}", Number, 1, [](Oper o, Caster) -> Value { return o.warpOp->duration; }, First},
    {"warpOp.actionPenaltyDelay}", Number, 1, [](Oper o, Caster) -> Value { return o.warpOp->actionPenaltyDelay; },
     First},
    {"summonOp.level}", Number, 0, [](Oper o, Caster c) -> Value { return o.summonOp->getSummonLevel(c.getLevel()); },
     First},
    {"summonOp.keepTime}", Number, asAsked, [](Oper o, Caster) -> Value { return o.summonOp->keepTime; }, First},
    {"summonOp.attackBuf}", Number, asAsked,
     [](Oper o, Caster c) -> Value { return o.summonOp->attackBuf->calc(c.getAdaptedAttackPower()); }, First},
    {"specialOp.args0}", Number, asAsked, [](Oper o, Caster) -> Value { return o.specialOp->args[0]; }, First},
    {"specialOp.args1}", Number, asAsked, [](Oper o, Caster) -> Value { return o.specialOp->args[1]; }, First},
    {"specialOp.args0%}", Percent, 0, [](Oper o, Caster) -> Value { return o.specialOp->args[0]; }, First},
    {"specialOp.args1%}", Percent, 0, [](Oper o, Caster) -> Value { return o.specialOp->args[1]; }, First},
    {"operBuffUnits[0].amount}", Number, 1, [](Oper o, Caster) -> Value { return o.operBuffUnits[0]->amount->val; },
     Both},
};

// Expects a single flag. A combination such as Both equals neither First nor Second and would give
// operSelf.
const SkillOperation& operOf(const SkillData& skill, Opers which) {
  return *(which == First ? skill.oper0 : which == Second ? skill.oper1 : skill.operSelf);
}

// Removes "(1)" or "(2)" from a placeholder, and returns that number of decimals, or 0.
int takePlaces(std::string& placeholder) {
  // Stops at the first mark found. Other numbers, such as "(3)", stay in the placeholder, which
  // then fits no row.
  for (int places : {1, 2}) {
    auto mark = format("({0})", places);
    if (placeholder.find(mark) == std::string::npos) continue;
    for (size_t at; (at = placeholder.find(mark)) != std::string::npos;) placeholder.erase(at, mark.size());
    return places;
  }
  return 0;
}

template <class Part>
std::string show(const Place<Part>& place, const Part& part, Caster caster, int asked) {
  auto value = place.read(part, caster);
  // A number in the row wins over the one in the text: "{oper0.dotOp.duration(2)}" prints 3.25 as
  // "3.3", since its row says 1. The row of summonOp.keepTime has asAsked, so 1.256 prints as
  // "1.26" with "(2)" and as "1" without a mark.
  int places = place.places == asAsked ? asked : place.places;
  auto number = place.form == Percent ? coloredPercent(valueColour, value.number, places)
                                      : colored(valueColour, value.number, places);
  // The icon stands before the colour tag, so the colour applies to the number alone.
  return value.icon.str() + number;
}

std::string read(Caster caster, Skill skill, const std::string& key, int asked) {
  for (auto& place : skillPlaces)
    if (place.key == key) return show(place, skill, caster, asked);
  // The projectile is touched only after a key has matched, so skills without one can still use
  // the other placeholders.
  for (auto& place : projectilePlaces)
    if (place.key == key) return show(place, *skill.projectile->projectileData, caster, asked);
  for (auto& [name, which] : operNames) {
    if (!key.starts_with(name)) continue;
    for (auto& place : operPlaces)
      if ((place.opers & which) && key.substr(name.size()) == place.key)
        return show(place, operOf(skill, which), caster, asked);
  }
  // Returning the key with its braces leaves an unknown placeholder visible in the text, without
  // an error.
  return key;
}

}  // namespace

std::string getValueFromSkillData(const MonsterAbilityContext& caster, const SkillData& skill,
                                  std::string placeholder) {
  // The keys in the tables have no such mark, so it must go before the search. It is also gone
  // from a placeholder that isn't found: "{maxdist(1)}" comes back as "{maxdist}".
  int asked = takePlaces(placeholder);
  try {
    return read(caster, skill, placeholder, asked);
  } catch (...) {
    // A text may ask for a part that this skill doesn't have. The marker names the skill, the
    // placeholder and the failure, as in "Crusader.7#{proj.pierce.dist}_...#".
    auto failure = messageOf(std::current_exception());
    return coloredString(errorColour, format("{0}#{1}_{2}#", skill.GetId(), placeholder, failure));
  }
}

std::string skillDataFmtString(const MonsterInfo& caster, const SkillData& skill, const Text& pattern) {
  auto own = make<MonsterInfo>();  // a copy, since computing the abilities changes the record
  copyFields(caster, *own);
  // The context is a temporary that lasts until the call returns, which is enough as the result is
  // a string of its own.
  return skillDataFmtString(MonsterAbilityContext(own), skill, pattern);
}

std::string skillDataFmtString(const MonsterAbilityContext& caster, const SkillData& skill, const Text& pattern) {
  auto text = pattern.view();
  std::string filled;
  size_t start = 0;
  // The search goes on behind each closing brace of the pattern and never looks into filled, so a
  // placeholder that is returned unchanged isn't read again. A "}" without an opening brace is
  // copied as text.
  for (size_t open; (open = text.find('{', start)) != text.npos;) {
    // Without a closing brace, the values filled in so far are dropped and the result is a message
    // with the unfilled pattern: "{maxDist} { def" reports position 10.
    auto close = text.find('}', open);
    if (close == text.npos)  // the position is in UTF-16 units, as editors of the texts count
      return format("[mismatch braket pos:{0}] {1}", toUtf16(text.substr(0, open)).size(), pattern);
    filled += text.substr(start, open - start);
    filled += getValueFromSkillData(caster, skill, std::string(text.substr(open, close + 1 - open)));
    start = close + 1;
  }
  return filled.append(text.substr(start));
}

// --- levels

std::string buildLevelEffect(const SkillData& skill, int levelIdx) {
  auto table = Data::table<SkillLevelValueTable>();
  auto row = table ? table->getValue(skill.raceType, skill.skillType) : nullptr;
  // The table, the row for this skill and the entry for the level may each be missing, and all
  // three cases give an empty text.
  auto level = row ? row->settersByLevel.get(levelIdx) : nullptr;
  std::string text;
  if (!level) return text;
  // The parts are joined without a separator, so each text has to end with its own space.
  for (auto& value : level->values) Append(text, &value);
  return text;
}

void Append(std::string& text, const SkillLevelValue* value) {
  if (value) text += doBuildLevelValue(*value).view();
}

// The text is chosen by the value's key, and no placeholders are filled in here.
Text doBuildLevelValue(const SkillLevelValue& value) {
  return LocalStringMgr::getString("skilllevelvalues", value.key());
}

}  // namespace Kelvo::SkillDescTool
