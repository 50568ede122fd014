#pragma once
#include <optional>

#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/AbilityArg.h"
#include "KelvoBattleLib/tables/TableData.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

class MonsterAbilityContext;
struct ChrData;

// Range of the bar that shows an ability.
struct AbilityRange : Record {
  MonsterAbilityType type{};
  float min = 0;
  float max = 9999;
  FIELDS(type, min, max)
  float calcRate(float value) const;  // 0 to 1
};

// Formulas of the battle, with their constants.
struct AbilityCalcParameter : KeyValueTable {
  Ref<AbilityArg> args = make<AbilityArg>();  // never null
  List<Ref<AbilityRange>> ranges;
  Ref<AbilityRange> defRange;
  Ref<AbilityRange> teamPower, teamAttack, teamDefense;
  FIELDS(args, ranges, defRange, teamPower, teamAttack, teamDefense)

  // --- abilities

  // Returns an ability before buffs. Base abilities are taken from "initial". All others are calculated from "final",
  // the base abilities after buffs, and are 0 if the formula has no finite result.
  float calc(MonsterAbilityType type, const BaseAbilityValues& initial, const BaseAbilityValues& final, int level,
             const ChrData& chr) const;
  std::optional<float> GetMaxValue(MonsterAbilityType type) const;  // no value if the ability has no cap
  Ref<AbilityRange> getAbilityRange(MonsterAbilityType type) const;

  // --- damage, in this order: raw damage, reduction by defence, reduction by level difference

  static void calcDamage(const MonsterAbilityContext& attacker, AttributeType attribute, float dmgRate,
                         DamageInfo& damage);
  void calcReducedDamageByDef(const DamageInfo::CorrectionInfo& correction, DamageInfo& damage, int attackerLevel,
                              const MonsterAbilityContext& defender) const;
  static void calcDamageByLevelDiff(DamageInfo& damage, int diffLv, bool attackerIsPlayer, bool targetIsPlayer);
  float calcDamage(const DamageInfo::CorrectionInfo& correction, float atk, float def) const;

  // --- chances and amounts

  static float calcEvadeChance(const MonsterAbilityContext& attacker, const MonsterAbilityContext& defender);
  float calcCriticalChance(const MonsterAbilityContext& attacker, const MonsterAbilityContext& defender) const;
  float calcCriticalDamage(float damage) const { return damage * args->criticalDamageRate; }
  static float calcShieldAmount(const Monster& target, const Amount& amount);
  static float calcHeal(const MonsterAbilityContext& target, const Amount& amount);
  // Chance to apply a state. Depends on attacker and target only for harmful states between players.
  float calcCCSuccessRate(bool isGood, float successChance, MonsterStateType state, const Monster& attacker,
                          const Monster& target) const;
  float calcCCSuccessRate(float successChance, MonsterStateType state, const MonsterAbilityContext& attacker,
                          const MonsterAbilityContext& target) const;  // between players

  // --- rates outside of battle

  static float calcExpRateByLevel(int myLv, int mobLv);
  static float calcExpRateByLevelForParty(int myLv, int memberLevel);
  static float calcCraftProbability(float prob) { return prob == 0 ? 1 : prob; }
};

}  // namespace KelvoBattleLib
