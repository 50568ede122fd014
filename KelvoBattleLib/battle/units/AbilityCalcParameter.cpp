/*
 * Computes the numbers of a battle: abilities from base abilities, then damage, evasion, critical
 * hits, healing, shields and the success of states, and also experience rates. calc chooses a
 * formula by ability type, and the battle functions read finished abilities from a
 * MonsterAbilityContext. The damage steps overwrite dmg in one shared DamageInfo, so their order
 * matters. Resistances and tenacities rest at 1 and act as 2 minus their value, while
 * AllDefResRate, Accuracy and CriticalResist rest at 0 and act as 1 minus their value. Tunable
 * constants come from args, but level factors and party limits come from tables in Data.
 */
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"

#include <algorithm>
#include <cmath>

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/StepLog.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

using enum MonsterAbilityType;

RECORDS(AbilityRange)
TABLES(AbilityCalcParameter)

void AbilityArg::sync(ISynchronizer& s) {
  s.checkVersion(2);
  fieldList(s);
  // JSON carries these two, but the binary form must stay without them, so a record read back from
  // bytes has their defaults.
  if (s.lists() == ISynchronizer::Lists::Members)
    SYNC(s, PARTYEXPPENALTY_LEVELDIFF_START, PARTYEXPPENALTY_LEVELDIFF_END);
}

void AbilityCalcParameter::sync(ISynchronizer& s) {
  fieldList(s);
  // The data can set args to null explicitly. This has to run after fieldList, which reads that
  // null, because the formulas dereference args without a check.
  if (!args) args = make<AbilityArg>();
}

// With a range of 100 to 300, the value 150 gives 50 / 200 = 0.25. min and max must differ, or a
// value equal to both leads to 0 / 0.
float AbilityRange::calcRate(float value) const { return MathHelper::Clamp((value - min) / (max - min), 0.f, 1.f); }

// --- abilities

namespace {

float Average(float a, float b) { return (a + b) * 0.5f; }
float Pow(float f, float p) { return float(std::pow(double(f), double(p))); }
// Changes the base by dividing two natural logarithms. x is a double so that a large power can be
// passed in without going through float. An x of 0 gives minus infinity and a negative x gives
// NaN, which the callers have to handle.
float Log(double x, float base) { return float(std::log(x) / std::log(double(base))); }

// Rises faster the higher the base ability is.
float curve(float ability, float inclination1, float inclination2, float total1, float totalInclination1,
            float totalInclination2, float base) {
  // With a totalInclination1 above 1, the power shrinks as the ability grows, and the smaller
  // divisor raises the result. Once the power is close to 0, the divisor stays near
  // totalInclination2, and only the factor 1 + ability / 1000 still adds growth. totalInclination2
  // must be above 0 to keep the divisor away from 0.
  float flatness = totalInclination2 + Pow(totalInclination1, -(ability + inclination2));
  return inclination1 * (total1 * (1 + ability * 0.001f) / flatness) - base;
}
// Builds the six field names from the family, so a new curve needs all six in AbilityArg with
// these exact endings. It expects the constants in a variable called c.
#define CURVE(family, ability)                                                              \
  curve(ability, c.family##_Inclination_1, c.family##_Inclination_2, c.family##_Totalmon_1, \
        c.family##_Totalmon_Inclination_1, c.family##_Totalmon_Inclination_2, c.family##_base)

// Takes the base abilities after buffs. The result can be infinite or NaN, and calc replaces it in
// that case.
float formula(MonsterAbilityType type, const AbilityArg& c, const BaseAbilityValues& of, int lv, const ChrData& chr) {
  auto level = float(lv);
  switch (type) {
    case MaxHp:
      // For monsters, averaging halves both parts, so only half of HP_BASE counts. Stamina 100
      // gives (100^2.2 - 2000) / 2, about 11559.
      return chr.hero() ? CURVE(HP_Hero, of.Stamina) : Average(c.HP_BASE, Pow(of.Stamina, c.HP_INCPERLV_A));
    case HpRecover:
      return CURVE(HPRecover_Hero, Average(of.Agility, of.Stamina));
    case MaxMp:
      // MANA_INCPERINT_A is the base of the logarithm. At Intelligence 1 the logarithm is 0, which
      // leaves 1000 + 5 * level. At Intelligence 0 it is minus infinity, so calc returns 0 and not
      // 1000.
      return 1000 + c.MANA_INCPERLV_A * level +
             (c.MANA_INT_CONST_1 + of.Intelligence * c.MANA_INT_CONST_2) * Log(of.Intelligence, c.MANA_INCPERINT_A);
    case MpRecover:
      return CURVE(MPRecover_Hero, Average(of.Intelligence, of.Aggressive));
    case PhysicalAttack:
      return Pow(level, c.PHYATTACK_INCPERLV) +
             Pow(of.Strength + c.PHYATTACK_STAT_RATE1, c.PHYATTACK_STAT_RATE2) * c.PHYATTACK_CONST_1 +
             c.PHYATTACK_CONST_2;
    case MagicalAttack:
      return Pow(level, c.MAGATTACK_INCPERLV) +
             Pow(of.Intelligence + c.MAGATTACK_STAT_RATE1, c.MAGATTACK_STAT_RATE2) * c.MAGATTACK_CONST_1 +
             c.MAGATTACK_CONST_2;
    case PhysicalDefense:
      return Pow(Average(of.Strength * c.PHY_DEF_RATE_POW, of.Stamina * c.PHY_DEF_RATE_STA), c.PHY_DEF_RATE) * 100 /
                 c.PHY_DEF_MAX +
             c.PHY_DEF_CONST_1;
    case MagicalDefense:
      return (Pow(Average(of.Agility * c.MAG_DEF_RATE_AGI, of.Intelligence * c.MAG_DEF_RATE_INT), c.MAG_DEF_RATE) *
                  100 / c.MAG_DEF_MAX +
              c.MAG_DEF_CONST_1) *
             c.MAG_DEF_CONST_2;
    case CriticalChance:
      return (of.Strength * c.CRITICAL_STR_RATE +
              (of.Aggressive * c.CRITICAL_AGG_RATE + of.Agility * c.CRITICAL_AGI_RATE)) *
             (c.CRITICAL_CONST_1 * c.CRITICAL_CONST_2);
    case EvadeChance:
      return CURVE(EVADE_Hero, of.Agility);
    case MoveSpeed:
      // Agility 64 gives a hero log2(64) - 4 = 2. Below Agility 16 the result is negative.
      // Monsters take their speed from ChrData, whatever their Agility.
      return chr.hero() ? Log(of.Agility, c.MOVESPEED_AGI_CONST_1) - c.MOVESPEED_AGI_CONST_2 : chr.moveSpeed2;
    case AttackSpeed:
      if (!chr.hero()) return float(chr.attackSpeed);
      // With Agility and Aggressive both at 100, this is 0.1 * 2 + 0.8 * 5 - 1.8 = 2.4. The inner
      // power stays a double until its logarithm is taken.
      return c.ATTACKSPEED_AGI_RATE * Log(of.Agility, c.ATTACKSPEED_AGI_CONST_1) +
             c.ATTACKSPEED_AGG_RATE *
                 Log(std::pow(double(of.Aggressive), double(c.ATTACKSPEED_AGG_CONST_2)), c.ATTACKSPEED_AGG_CONST_1) -
             c.ATTACKSPEED_CONST;
    default:
      // Abilities without a formula, such as Accuracy, start at 0 and get their value from buffs
      // alone.
      return 0;
  }
}

}  // namespace

float AbilityCalcParameter::calc(MonsterAbilityType type, const BaseAbilityValues& initial,
                                 const BaseAbilityValues& final, int level, const ChrData& chr) const {
  if (IsBaseAbility(type)) return initial.getValue(type);
  // 1 is the neutral value here. The resistance and tenacity factors are 2 minus the ability, so
  // starting at 0 would double the damage or the chance.
  if (isResistAbility(type) || isAttrAttackAbility(type) || isTenacityAbility(type) || isDamageRaceAbility(type))
    return 1;
  // Abilities of 0 or less can make a logarithm or power undefined.
  float value = formula(type, *args, final, level, chr);
  return std::isfinite(value) ? value : 0;
}

std::optional<float> AbilityCalcParameter::GetMaxValue(MonsterAbilityType type) const {
  if (type == CriticalResist) return args->MAX_CRITICALRESIST;
  if (type == Accuracy) return args->MAX_ACCURACY;
  // The cap has to include the neutral 1. With MAX_RESIST 0.8 the limit is 1.8, which still lets 2
  // - 1.8 = 0.2 of the damage through.
  if (isResistAbility(type)) return args->MAX_RESIST + 1;
  return std::nullopt;
}

Ref<AbilityRange> AbilityCalcParameter::getAbilityRange(MonsterAbilityType type) const {
  // A type without its own range gets defRange. Unlike args, defRange isn't created by default, so
  // it depends on the loaded data.
  return ranges.getIf([&](auto& range) { return range->type == type; }, defRange);
}

// --- damage

void AbilityCalcParameter::calcDamage(const MonsterAbilityContext& attacker, AttributeType attribute, float dmgRate,
                                      DamageInfo& damage) {
  damage.dmg = attacker.getAttackPower(attribute) * dmgRate;
  // An attribute without attack power still deals 1 here. The later steps can reduce that further,
  // even to 0.
  if (damage.dmg <= 1) damage.dmg = 1;
}

void AbilityCalcParameter::calcReducedDamageByDef(const DamageInfo::CorrectionInfo& correction, DamageInfo& damage,
                                                  int attackerLevel, const MonsterAbilityContext& defender) const {
  constexpr auto log = "takedamage";
  auto attribute = damage.attrType;
  // System damage leaves before any reduction, including AllDefResRate. Attributes that are
  // neither physical nor magic skip only the defence and resistance part.
  if (attribute == AttributeType::System) return;
  bool physical = attribute == AttributeType::Physical;
  if (physical || isMagic(attribute)) {
    auto resistType = getAttrResistAbility(attribute);
    float resist = defender.getAbility(resistType);
    // A resistance of 1 changes nothing, 1.5 halves the damage, and values below 1 increase it up
    // to double. The clamp keeps a resistance above 2 from turning damage into healing.
    float factor = MathHelper::Clamp(2 - resist, 0.f, 2.f);
    float def = defender.getAbility(physical ? PhysicalDefense : MagicalDefense);
    // The factor must come after the defence formula. That formula depends on the ratio of attack
    // to defence, so scaling the input would also move its result along the curve.
    damage.dmg = calcDamage(correction, damage.dmg, def) * factor;
    if (physical)
      StepLog::log(log, "def: {0}  damagerd_def: {1}  dmgAfter: {2}", def, factor, damage.dmg);
    else
      StepLog::log(log, "magicDef: {0}  registType: {1}  registValue: {2}  dmgAfter: {3}", def, resistType, resist,
                   damage.dmg);
  }
  if (damage.dmg <= 0) damage.dmg = 0;
  // This block only logs. Levels change the damage in calcDamageByLevelDiff, which is a separate
  // call.
  if (!damage.isDot) {
    int level = defender.getLevel();
    StepLog::log(log, "attLv: {0}  defLv: {1}  damagerd_lv: {2}  dmgAfter: {3}", attackerLevel, level,
                 100 + args->DAMAGERD_LV_RATE * float(attackerLevel - level), damage.dmg);
  }
  if (float reduction = defender.getAbility(AllDefResRate); reduction != 0) {
    // A reduction of 1 or more leaves 0, and a negative one increases the damage.
    damage.dmg *= std::max(1 - reduction, 0.f);
    StepLog::log(log, "AllDefResRate: {0}  dmgAfter: {1}", reduction, damage.dmg);
  }
}

// Scales the attack by who fights whom, turns its ratio to the defence into a damage rate, and
// limits the result to the scaled attack. For atk 100 and def 300 without a correction type, a is
// 300, the ratio 1.75, the curve 0.690 + 0.1 and the damage 300 * 0.790 * 0.3, about 71.1.
float AbilityCalcParameter::calcDamage(const DamageInfo::CorrectionInfo& correction, float atk, float def) const {
  constexpr auto log = "takedamage";
  auto& c = *args;
  float a = atk;
  switch (correction.type) {
    case DamageInfo::CorrectionType::P2M:
      a *= c.ADJUST_ATK_CONST_P2M_1;
      break;
    case DamageInfo::CorrectionType::P2P:
      // correction.val counts only between players. The other cases ignore it.
      a = a * c.ADJUST_ATK_CONST_P2P_1 * correction.val;
      break;
    case DamageInfo::CorrectionType::M2M:
      a *= c.ADJUST_ATK_CONST_M2M_1;
      break;
    case DamageInfo::CorrectionType::M2P:
      a *= c.ADJUST_ATK_CONST_M2P_1;
      break;
    default:
      a *= c.ADJUST_ATK_CONST_1;
  }
  StepLog::log(log, "atk * (float)args.ADJUST_ATK_CONST_1:{0}", a);

  // Without defence, the ratio is infinite. A defence below 0 makes the logarithm undefined. The comparisons handle
  // both cases.
  float ratio = 0, curve = 0;
  if (def < a) {
    ratio = c.UP_ATTACK_CONST_2 + a / def * c.UP_ATTACK_CONST_1;
    curve = Log(ratio, c.UP_ATTACK_DAMAGE_CONST_1);
  } else {
    ratio = c.UP_DEFENCE_CONST_2 + a / def * c.UP_DEFENCE_CONST_1;
    curve = Log(ratio, c.UP_DEFENCE_DAMAGE_CONST_1);
    // At a ratio of 1 the logarithm is 0, so the added 0.1 joins the minimum rate below without a
    // jump. Smaller ratios have a negative logarithm and end at that minimum.
    if (!(ratio < 1)) curve = c.UP_DEFENCE_DAMAGE_CONST_2 + curve;
  }
  StepLog::log(log, "atk>def:{0} rateV1:{1} damageRateV1:{2}", def < a, ratio, curve);
  // A NaN also fails this comparison and gets 0.1, which covers a negative defence as well as 0 /
  // 0.
  float rate = curve > 0 ? curve : 0.1f;
  // The limit takes effect once the rate exceeds 1 / 0.3, about 3.33. It also turns the infinite
  // rate of a defence of 0 into the plain scaled attack.
  auto damage = float(std::min(double(a), double(a) * double(rate) * double(c.LAST_ADJUST_DAMAGE_CONST_1)));
  StepLog::log(log, "damageRateV2:{0} damage:{1}", rate, damage);
  return damage;
}

void AbilityCalcParameter::calcDamageByLevelDiff(DamageInfo& damage, int diffLv, bool attackerIsPlayer,
                                                 bool targetIsPlayer) {
  // The factor comes from the table in Data and not from args, so that table must be loaded before
  // any battle.
  damage.dmg *= Data::table<LevelDifferReduceTable>()->getReduce(diffLv, attackerIsPlayer, targetIsPlayer);
}

// --- chances and amounts

float AbilityCalcParameter::calcEvadeChance(const MonsterAbilityContext& attacker,
                                            const MonsterAbilityContext& defender) {
  // Evasion is limited before accuracy applies. With evasion 3 and accuracy 0.5 the chance is 0.5;
  // limiting it afterwards would give 1.
  float evade = std::min(defender.getAbility(EvadeChance), 1.f);
  return evade - evade * attacker.getAbility(Accuracy);
}

float AbilityCalcParameter::calcCriticalChance(const MonsterAbilityContext& attacker,
                                               const MonsterAbilityContext& defender) const {
  float chance = attacker.getAbility(CriticalChance);
  // Here the limit comes after the resistance, so a chance above the cap can make up for it: 1.2
  // against a resistance of 0.5 is 0.6 and still ends at 0.5. criticalMinChance is an addition and
  // not a lower limit.
  return std::min(args->criticalMaxChance,
                  args->criticalMinChance + (chance - chance * defender.getAbility(CriticalResist)));
}

float AbilityCalcParameter::calcShieldAmount(const Monster& target, const Amount& amount) {
  // Every type except POINT counts as a share of the maximum HP. calcHeal decides the other way
  // round and treats every type except RATE as points.
  return amount.type == Amount::Type::POINT ? amount.val : target.getMaxHp() * amount.val;
}

float AbilityCalcParameter::calcHeal(const MonsterAbilityContext& target, const Amount& amount) {
  return amount.type == Amount::Type::RATE ? target.getMaxHp() * amount.val : amount.val;
}

float AbilityCalcParameter::calcCCSuccessRate(bool isGood, float successChance, MonsterStateType state,
                                              const Monster& attacker, const Monster& target) const {
  if (!isGood && attacker.isPlayer() && target.isPlayer())
    return calcCCSuccessRate(successChance, state, attacker.abilities(), target.abilities());
  StepLog::log("abnormalstate", "calcCCSuccessRate(NonPvP or IsGood) {0}", successChance);
  return successChance;
}

float AbilityCalcParameter::calcCCSuccessRate(float successChance, MonsterStateType state,
                                              const MonsterAbilityContext& attacker,
                                              const MonsterAbilityContext& target) const {
  constexpr auto log = "abnormalstate";
  auto tenacityType = getStateTenacityAbility(state);
  // A state without a tenacity ability uses the neutral 1, which makes the factor below 2 - 1 = 1.
  float tenacity = tenacityType == None ? 1 : target.getAbility(tenacityType);
  float accuracy = attacker.getAbility(getStateAccuracyAbility(state));
  float byLevel = Data::table<LevelDifferReduceTable>()->getCCRate(attacker.getLevel() - target.getLevel());
  float chance = (2 - tenacity) * successChance * args->PVP_CC_BASECHANCE_RATE;
  // Accuracy is added after tenacity, so tenacity can't reduce it, but the level factor scales
  // both. The result isn't limited to the range 0 to 1.
  float result = (chance + accuracy) * byLevel;
  StepLog::log(log, "tenacityAbility {0}:{1}", tenacityType, tenacity);
  StepLog::log(log, "calcCCSuccessRate(PvP) ({0} + {1}) * {2} = {3}", chance, accuracy, byLevel, result);
  return result;
}

// --- rates outside of battle

float AbilityCalcParameter::calcExpRateByLevel(int myLv, int mobLv) {
  if (mobLv >= myLv || mobLv < 1) return 1;
  // Widened before subtracting, because the square of a large difference would overflow an int.
  int64_t diff = int64_t(mobLv) - myLv;
  // Up to 4 levels below, the clamp keeps the full rate, since 120 - 16 is over 100. A difference
  // of 5 gives 0.95, 10 gives 0.2, and 11 or more gives 0.
  return float(std::clamp<int64_t>(120 - diff * diff, 0, 100)) * 0.01f;
}

float AbilityCalcParameter::calcExpRateByLevelForParty(int myLv, int memberLevel) {
  if (memberLevel <= myLv) return 1;
  auto& party = *Data::table<GameParameters>()->party;
  int start = party.PARTYEXPPENALTY_LEVELDIFF_START, end = party.PARTYEXPPENALTY_LEVELDIFF_END;
  int diff = memberLevel - myLv;
  if (diff <= start) return 1;
  // Falls in a straight line: with 10 and 20 as limits, a difference of 15 gives 5 / 10. If end
  // isn't above start, no difference reaches the division, so it can't divide by 0.
  return diff < end ? float(end - diff) / float(end - start) : 0;
}

}  // namespace KelvoBattleLib
