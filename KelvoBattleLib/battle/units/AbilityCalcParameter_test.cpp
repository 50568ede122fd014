/*
 * Checks the battle formulas against worked numbers, and the loading and storing of their
 * constants. The first two tests read partial JSON and compare stored sizes. The others use the
 * fixture Formulas, which builds heroes with chosen buffs and passes them to the formulas. Tests
 * that depend on tables put them in place first, because the static functions look them up in
 * Data.
 */
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"

#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/FighterChecks.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"

namespace KelvoBattleLib {
namespace {

using enum MonsterAbilityType;

TEST(AbilityCalcParameter, KeepsDefaultsOfFieldsThatTheJsonLacks) {
  auto read = JsonSerialize::deserializeFromJson<AbilityCalcParameter>(
      R"({"args": {"HP_BASE": 5, "PARTYEXPPENALTY_LEVELDIFF_START": 3}, "defRange": {"max": 10},
          "ranges": [{"type": "MaxHp", "min": 100, "max": 300}]})");
  ASSERT_TRUE(read);
  EXPECT_EQ(read->args->HP_BASE, 5);
  EXPECT_EQ(read->args->HP_INCPERLV_A, 2.2f);
  EXPECT_EQ(read->args->PARTYEXPPENALTY_LEVELDIFF_START, 3);
  EXPECT_EQ(read->getAbilityRange(MaxHp)->calcRate(150), 0.25f);
  // MaxMp has no range of its own, so defRange applies with its default min of 0 and the given max
  // of 10, and 50 is clamped to 1.
  EXPECT_EQ(read->getAbilityRange(MaxMp)->calcRate(50), 1);

  AbilityCalcParameter stored;
  fromBytes(toBytes(*read), stored);
  EXPECT_EQ(stored.args->HP_BASE, 5);
  // The 3 from the JSON is lost here, because the binary form leaves this field out.
  EXPECT_EQ(stored.args->PARTYEXPPENALTY_LEVELDIFF_START, 10);
  EXPECT_EQ(toBytes(*read->args).size(), 4 + 115 * 4u);
  expectOnWire<AbilityCalcParameter, AbilityArg, AbilityRange, BattleParameter>();

  read = JsonSerialize::deserializeFromJson<AbilityCalcParameter>(R"({"args": null})");
  // An explicit null must give a full set of defaults and not a null args.
  EXPECT_EQ(read->args->HP_BASE, -2000);
}

TEST(BattleParameter, KeepsDefaultsOfFieldsThatTheJsonLacks) {
  auto read =
      JsonSerialize::deserializeFromJson<BattleParameter>(R"({"bpMult_MaxHp": 1, "AggroScoreLimitToSetTarget": 7})");
  EXPECT_EQ(read->bpMult_MaxHp, 1);
  EXPECT_EQ(read->AggroScoreLimitToSetTarget, 7);
  EXPECT_EQ(read->bpMult_SwordMaster, 2.15f);
  EXPECT_EQ(toBytes(*read).size(), 4 + 42 * 4u);
}

// with() adds its values to the hero's own abilities, so PhysicalResist 0.5 means 1.5 in total.
// reduced() passes an empty correction, which selects ADJUST_ATK_CONST_1.
class Formulas : public WithFighters {
 protected:
  // Hero with additional abilities.
  static MonsterAbilityContext with(std::initializer_list<std::pair<MonsterAbilityType, float>> buffs, int level = 1) {
    auto info = infoOf("Crusader", level);
    for (auto [type, val] : buffs) info->addStaticBufs(make<SkillBuffUnit>(type, Amount::Point(val)));
    return MonsterAbilityContext(info);
  }
  float reduced(AttributeType attribute, float damage, const MonsterAbilityContext& defender) {
    DamageInfo info(attribute, damage, false, false);
    formulas->calcReducedDamageByDef({}, info, 1, defender);
    return info.dmg;
  }
};

TEST_F(Formulas, DamageFallsWithDefence) {
  using enum DamageInfo::CorrectionType;
  // The three constants differ so that using the wrong one changes the result. Each attack below
  // is chosen to reach 300 again: 300 * 1, 150 * 2 and 75 * 4, and for P2P 50 * 3 * 2.
  formulas->args->ADJUST_ATK_CONST_P2M_1 = 1;
  formulas->args->ADJUST_ATK_CONST_M2M_1 = 2;
  formulas->args->ADJUST_ATK_CONST_M2P_1 = 4;
  const struct {
    DamageInfo::CorrectionInfo correction;
    float atk, def;
    float damage;
  } cases[] = {
      {{}, 100, 300, 71.108206f},  // the attack is tripled and just equals the defence
      {{}, 100, 100, 70.432141f},
      {{}, 10, 300, 0.9f},
      {{}, 10000, 1, 30000},  // never more than the tripled attack
      {{}, 100, 0, 300},
      {{}, 0, 0, 0},
      {{}, 100, -0.5f, 9},  // the logarithm is undefined
      {{P2M}, 300, 300, 71.108206f},
      {{M2M}, 150, 300, 71.108206f},
      {{M2P}, 75, 300, 71.108206f},
      {{P2P, 2}, 50, 300, 71.108206f},
  };
  for (auto& c : cases)
    EXPECT_FLOAT_EQ(formulas->calcDamage(c.correction, c.atk, c.def), c.damage) << c.atk << ' ' << c.def;
}

TEST_F(Formulas, ResistancesReduceDamage) {
  using enum AttributeType;
  auto plain = with({}), tough = with({{PhysicalResist, 0.5f}, {IceResist, 9}}), safe = with({{AllDefResRate, 1.5f}});
  // The expected values come from calcDamage itself, so this test covers only what resistances and
  // attributes add to it.
  float physical = formulas->calcDamage({}, 5000, plain.getAbility(PhysicalDefense));
  float magical = formulas->calcDamage({}, 5000, plain.getAbility(MagicalDefense));
  EXPECT_EQ(reduced(Physical, 5000, plain), physical);
  EXPECT_EQ(reduced(Fire, 5000, plain), magical);
  EXPECT_FLOAT_EQ(reduced(Physical, 5000, tough), physical * 0.5f);
  // The buff of 9 is cut to a total of 1.8, which leaves the factor 0.2.
  EXPECT_FLOAT_EQ(reduced(Ice, 5000, tough), magical * 0.2f);  // limited by the cap
  // None has no defence or resistance step, so even the tough hero takes all of it.
  EXPECT_EQ(reduced(None, 5000, tough), 5000);
  EXPECT_EQ(reduced(None, -5, tough), 0);
  EXPECT_EQ(reduced(None, 5000, safe), 0);
  // System ignores even the AllDefResRate that brought the line above to 0.
  EXPECT_EQ(reduced(System, 5000, safe), 5000);

  DamageInfo raw;
  AbilityCalcParameter::calcDamage(plain, Physical, 0.5f, raw);
  EXPECT_EQ(raw.dmg, plain.getAbility(PhysicalAttack) * 0.5f);
  AbilityCalcParameter::calcDamage(plain, System, 0.5f, raw);
  // The hero has no attack power for System, so the minimum applies.
  EXPECT_EQ(raw.dmg, 1);
}

TEST_F(Formulas, ChancesAreLimitedByTheirCaps) {
  // The -0.26 lowers the hero's own critical chance of 0.66 to 0.4, below the cap of 0.5, so that
  // the effect of CriticalResist becomes visible.
  auto plain = with({}),
       sharp = with({{Accuracy, 0.5f}, {CriticalChance, -0.26f}, {EvadeChance, 3}, {CriticalResist, 0.5f}});
  EXPECT_FLOAT_EQ(AbilityCalcParameter::calcEvadeChance(plain, sharp), 1);
  EXPECT_FLOAT_EQ(AbilityCalcParameter::calcEvadeChance(sharp, sharp), 0.5f);
  EXPECT_FLOAT_EQ(formulas->calcCriticalChance(plain, plain), 0.5f);  // limited by the cap
  EXPECT_FLOAT_EQ(formulas->calcCriticalChance(sharp, plain), 0.4f);
  EXPECT_FLOAT_EQ(formulas->calcCriticalChance(sharp, sharp), 0.2f);
  EXPECT_EQ(formulas->calcCriticalDamage(10), 15);
  EXPECT_EQ(AbilityCalcParameter::calcHeal(plain, {Amount::Type::RATE, 0.5f}), plain.getMaxHp() / 2);
  EXPECT_EQ(AbilityCalcParameter::calcHeal(plain, {Amount::Type::POINT, 7}), 7);
}

TEST_F(Formulas, TenacityReducesTheChanceOfStatesBetweenPlayers) {
  // The last column of the second row sets the factor 0.5 for a lead of 2 levels, which is the
  // distance between the two heroes below.
  put<LevelDifferReduceTable>("0,1,1,1,1\n2,1,1,1,50%\n");
  auto attacker = with({{StateAccuracy_Stun, 0.1f}}, 3), target = with({{Tenacity_Stun, 0.5f}}, 1);
  using enum MonsterStateType;
  // The target faces itself, so there is no accuracy and no difference of levels: (2 - 1.5) * 0.4
  // = 0.2.
  EXPECT_FLOAT_EQ(formulas->calcCCSuccessRate(0.4f, Stun, target, target), 0.2f);
  // Adds the attacker's accuracy and the level factor: (0.2 + 0.1) * 0.5 = 0.15.
  EXPECT_FLOAT_EQ(formulas->calcCCSuccessRate(0.4f, Stun, attacker, target), 0.15f);
  // PK has no tenacity ability, so the Stun tenacity doesn't matter and the chance stays as given.
  EXPECT_FLOAT_EQ(formulas->calcCCSuccessRate(0.4f, PK, target, target), 0.4f);
}

TEST_F(Formulas, ExperienceFallsWithTheDifferenceOfLevels) {
  // The party rate reads its limits from this table and not from AbilityArg.
  put(make<GameParameters>());
  const struct {
    int mine, other;
    float alone, inParty;
  } cases[] = {{10, 5, 0.95f, 1}, {10, 6, 1, 1},     {12, 1, 0, 1},     {10, 0, 1, 1},
               {10, 20, 1, 1},    {10, 25, 1, 0.5f}, {10, 29, 1, 0.1f}, {10, 30, 1, 0}};
  // The cases sit on both sides of each limit: 4 and 5 levels below for the lone rate, and 10, 19
  // and 20 above for the party rate. A monster level of 0 counts as no penalty.
  for (auto& c : cases) {
    EXPECT_FLOAT_EQ(AbilityCalcParameter::calcExpRateByLevel(c.mine, c.other), c.alone) << c.other;
    EXPECT_FLOAT_EQ(AbilityCalcParameter::calcExpRateByLevelForParty(c.mine, c.other), c.inParty) << c.other;
  }
  EXPECT_EQ(AbilityCalcParameter::calcCraftProbability(0), 1);
}

}  // namespace
}  // namespace KelvoBattleLib
