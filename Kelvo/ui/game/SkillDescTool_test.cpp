/*
 * Tests skill texts from the pattern to the finished string: which placeholders each operation
 * accepts, how values are rounded, what a failed read leaves behind, and how names, descriptions
 * and level effects are found. The fixture loads a world and prepares texts, a caster and a skill
 * whose operations are still empty. The tests then add the parts they need or change the skill's
 * type. The helper filled shortens the colour tags, which keeps the expected texts short.
 */
#include "Kelvo/ui/game/SkillDescTool.h"

#include "host/World.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace Kelvo {
namespace {

using namespace SkillDescTool;

struct SkillTexts : KelvoTest {
  SkillTexts() {
    host::loadWorld("build/world", "data/shields.json");
    withTexts({{"attricon", "fire", "*"},
               {"skillnames", "crusader.7", "Vow"},
               {"skilldescs", "crusader.7", "Up to {maxDist} m."},
               {"skilllevelvalues", "mana", "Dearer. "},
               {"skilllevelvalues", "damageop.dmgrate", "Harder. "},
               {"skilllevelvalues", "abnormalstateop.successchance", "Surer. "}});
    // The record gets its race and level before the context is made from it, so both are there for
    // whatever the context computes.
    info->raceType = RaceType("Crusader");
    info->level = 10;
    caster = std::make_unique<MonsterAbilityContext>(info);
    skill->raceType = info->raceType;
    skill->skillType = 7;
    skill->maxDist = 2.5f;
    skill->applyAreaWidth = 3;
    skill->maxNumTargets = 4;
    skill->triggerSubInfo = {5, 0.3f};
    // The operations exist but hold nothing yet, so reading one of their parts fails until a test
    // sets it.
    skill->oper0 = make<SkillOperation>();
    skill->oper1 = make<SkillOperation>();
    skill->operSelf = make<SkillOperation>();
    skill->projectile = make<SkillProjectileFireData>();
    // The skill refers to the same object as the field projectile, so parts that a test adds there
    // later are seen by the readers.
    skill->projectile->projectileData = projectile;
  }
  // Data is shared by the whole program, so the loaded tables are taken out again before other
  // tests run.
  ~SkillTexts() override { Data::use(nullptr); }

  // Returns the filled text. Values look like "[5]"; placeholders that can't be read begin with "!".
  std::string filled(const Text& pattern) {
    auto text = skillDataFmtString(*caster, *skill, pattern);
    // The tags contain valueColour and errorColour in hex: 0.8 * 255 is 204, or CC, and 0.4 * 255
    // is 102, or 66. No mark contains a tag, so each inner loop comes to an end.
    for (auto [tag, mark] : {std::pair("<color=#CC6600>", "["), {"<color=#FF0000>", "!"}, {"</color>", "]"}})
      for (size_t at; (at = text.find(tag)) != text.npos;) text.replace(at, strlen(tag), mark);
    return text;
  }

  Ref<MonsterInfo> info = make<MonsterInfo>();
  std::unique_ptr<MonsterAbilityContext> caster;
  Ref<SkillData> skill = make<SkillData>();
  Ref<ProjectileData> projectile = make<ProjectileData>();
};

TEST_F(SkillTexts, ContainTheValuesOfTheSkill) {
  auto state = make<SkillAbnormalStateOpData>();
  state->successChance = 0.125f;
  state->keepTime = 1.5f;
  state->onBeAttackedStateDuration = 2.5f;
  state->shieldAmount = Amount::Rate(0.4f);
  constexpr float rest = 0.000001f;  // rounding error, as left by level calculations
  // The first amount checks two things at once: the sign is dropped, and -0.300001 prints as "30%"
  // although its row has two decimals.
  state->units = {make<SkillBuffUnit>(MonsterAbilityType::MaxHp, Amount::Rate(-0.3f - rest)),
                  make<SkillBuffUnit>(MonsterAbilityType::MaxMp, Amount::Point(7.25f))};
  auto harm = make<SkillDamageOpData>();
  harm->attrType = AttributeType::Fire;
  harm->dmgRate = 2;
  harm->bloodsuckingRate = 0.2f;
  auto wound = make<SkillDotOpData>();
  wound->attrType = AttributeType::Physical;
  wound->duration = 3.25f;
  wound->count = 6;
  // All three operations share the same state, harm and wound. Where their results differ, the
  // cause is the rows of the tables and not the data.
  for (auto* oper : {skill->oper0.get(), skill->oper1.get(), skill->operSelf.get()}) {
    oper->abnormalStateOp = state;
    oper->damageOp = harm;
    oper->dotOp = wound;
    oper->timings = {0.1f, 0.2f};
    oper->operBuffUnits = {make<SkillBuffUnit>(MonsterAbilityType::MaxHp, Amount::Point(8))};
  }
  auto& first = *skill->oper0;
  first.healOp = make<SkillHealOpData>();
  first.healOp->amount = Amount::Rate(0.2f);
  first.warpOp = make<SkillWarpOpData>();
  first.warpOp->dist = 4.5f;
  first.summonOp = make<SkillSummonOpData>();
  // For a caster of level 10 this rate gives 0.01, far less than one level, while the case below
  // expects a summon of level 1.
  first.summonOp->level = Amount::Rate(0.001f);
  first.summonOp->keepTime = 1.256f;
  first.summonOp->attackBuf = Amount::Point(30);
  first.specialOp = make<SkillSpecialOpData>();
  first.specialOp->args = {0.5f, 2.75f};
  // These parts keep their default values, so the numbers expected for "{proj." placeholders are
  // those defaults and change with them.
  projectile->ext_ArrowRain = make<ProjectileDataExt::ArrowRain>();
  projectile->ext_Chain = make<ProjectileDataExt::Chain>();
  projectile->ext_Dot = make<ProjectileDataExt::Dot>();
  projectile->ext_Mine = make<ProjectileDataExt::Mine>();
  projectile->ext_MultiMissile = make<ProjectileDataExt::MultiMissile>();
  projectile->ext_Pierce = make<ProjectileDataExt::Pierce>();

  // The expected damage comes from the caster's own attack power, times the dmgRate of 2 set
  // above, so new numbers in the loaded world don't break the case. The star is the icon text for
  // fire.
  auto fire = format("*[{0:F0}]", caster->getAttackPower(AttributeType::Fire) * 2);
  // Results without brackets are placeholders that found no row, such as "{maxdist}", which
  // differs from "{maxDist}" in one capital. The halves 3.25, 7.25 and 2.75 are exact in binary,
  // so 3.3, 7.3 and 2.8 show the rounding rule and not an error of the float.
  struct {
    const char* pattern;
    std::string reads;
  } cases[] = {
      {"plain } text", "plain } text"},
      {"{maxDist} {applyAreaWidth} {applyAreaHeight} {maxNumTargets}", "[2.5] [3] [0] [4]"},
      {"{skillData.triggerSubInfo[0]} {skillData.triggerSubInfo[1]%}", "[5] [30%]"},
      {"{skillData.triggerSubInfo[1]} {skillData.triggerSubInfo[0]%}", "[0] [500%]"},
      {"{oper0.timings.Count} {oper1.timings.Count}", "[2] {oper1.timings.Count}"},
      {"{oper0.damageOp.dmgRate} {oper1.damageOp.dmgRate}", fire + " " + fire},
      {"{oper0.damageOp.bloodsuckingRate%}", "[20%]"},
      {"{oper0.dotOp.duration(2)} {oper1.dotOp.count}", "[3.3] [6]"},
      {"{oper0.abnormalStateOp.successChance} {operSelf.abnormalStateOp.successChance}", "[12.50%] [12.50%]"},
      {"{oper1.abnormalStateOp.keepTime} {operSelf.abnormalStateOp.keepTime}",
       "[1.5] {operSelf.abnormalStateOp.keepTime}"},
      {"{oper0.abnormalStateOp.shieldAmount%} {oper1.abnormalStateOp.shieldRate%}", "[40%] [40%]"},
      {"{oper0.abnormalStateOp.units[0].amount%} {operSelf.abnormalStateOp.units[0].amount%}", "[30%] [30%]"},
      {"{oper1.abnormalStateOp.units[1].amount}", "[7.3]"},
      {"{oper0.abnormalStateOp_onBeAttackedStateDuration}", "[2.5]"},
      {"{oper1.abnormalStateOp_onBeAttackedStateDuration}", "[3]"},
      {"{oper0.healOp.amount%} {oper0.warpOp.dist} {oper0.warpOp.duration}", "[20%] [4.5] [0]"},
      {"{oper0.summonOp.level} {oper0.summonOp.keepTime} {oper0.summonOp.keepTime(2)}", "[1] [1] [1.26]"},
      {"{oper0.summonOp.attackBuf} {oper0.specialOp.args1(1)} {oper0.specialOp.args0%}", "[30] [2.8] [50%]"},
      {"{oper0.operBuffUnits[0].amount} {oper1.operBuffUnits[0].amount}", "[8] [8]"},
      {"{proj.arrowrain.radius} {proj.arrowrain.arrowdmgradius} {proj.arrowrain.arrownum}", "[10] [3] [10]"},
      {"{proj.pierce.dist} {proj.pierce.maxhitcount} {proj.multimissle.count}", "[100] [0] [10]"},
      {"{proj.dot.duration} {proj.dot.range} {proj.chain.maxbounce} {proj.chain.dmgradius}", "[2] [0] [4] [0]"},
      {"{proj.mine.checkradius} {proj.mine.explosionradius}", "[10] [10]"},
      {"{maxdist(1)} {}", "{maxdist} {}"},
  };
  for (auto& [pattern, reads] : cases) EXPECT_EQ(filled(pattern), reads) << pattern;
}

TEST_F(SkillTexts, MarkPlaceholdersThatCanNotBeRead) {
  // Neither ext_Pierce nor specialOp is set in this test, so both reads throw. The checks leave
  // out the failure message after the "_", and they show that the text around the markers
  // survives.
  auto broken = filled("a {proj.pierce.dist} b {oper0.specialOp.args0} c");
  EXPECT_TRUE(broken.starts_with("a !Crusader.7#{proj.pierce.dist}_")) << broken;
  EXPECT_NE(broken.find("#] b !Crusader.7#{oper0.specialOp.args0}_"), broken.npos) << broken;
  EXPECT_TRUE(broken.ends_with("#] c")) << broken;
  EXPECT_EQ(filled("{maxDist} { def"), "[mismatch braket pos:10] {maxDist} { def");
  // Each Korean letter takes three bytes in UTF-8 but one unit in UTF-16, so the brace is at byte
  // 7 and is reported at 3.
  EXPECT_EQ(filled("검사 { def"), "[mismatch braket pos:3] 검사 { def");
}

TEST_F(SkillTexts, IncludeNameAndDescription) {
  EXPECT_EQ(buildName(*skill), "Vow");
  EXPECT_EQ(buildDesc(*info, *skill), "Up to <color=#CC6600>2.5</color> m.");
  // The type is part of the skill's id, so name and description are checked before it changes.
  // Levels are found for type 2, but not for level 99 or type 99.
  skill->skillType = 2;
  EXPECT_EQ(buildLevelEffect(*skill, 0), "Dearer. Harder. Surer. ");
  EXPECT_EQ(buildLevelEffect(*skill, 99), "");
  skill->skillType = 99;
  EXPECT_EQ(buildLevelEffect(*skill, 0), "");
}

}  // namespace
}  // namespace Kelvo
