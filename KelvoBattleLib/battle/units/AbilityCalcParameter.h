#pragma once
#include <optional>

#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/AbilityArg.h"
#include "KelvoBattleLib/tables/TableData.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

class MonsterAbilityContext;
struct ChrData;

// Ends of the bar that shows an ability.
struct AbilityRange : Record {
  MonsterAbilityType type{};
  float min = 0;
  float max = 9999;
  FIELDS(type, min, max)
  float calcRate(float value) const;  // 0 to 1
};

// The arithmetic of battle, and the constants that it goes by.
struct AbilityCalcParameter : KeyValueTable {
  Ref<AbilityArg> args = make<AbilityArg>();  // never none
  List<Ref<AbilityRange>> ranges;
  Ref<AbilityRange> defRange;
  Ref<AbilityRange> teamPower, teamAttack, teamDefense;
  FIELDS(args, ranges, defRange, teamPower, teamAttack, teamDefense)

  // --- abilities

  // Ability before buffs. Base abilities come from `initial`; all others grow with `final`, the base abilities after
  // their buffs. 0 where a formula gives no finite number.
  float calc(MonsterAbilityType type, const BaseAbilityValues& initial, const BaseAbilityValues& final, int level,
             const ChrData& chr) const;
  std::optional<float> GetMaxValue(MonsterAbilityType type) const;  // none for an ability without a cap
  Ref<AbilityRange> getAbilityRange(MonsterAbilityType type) const;

  // --- damage, in this order: the raw one, less defence, then by the difference of levels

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
  // Of a state. Only harmful ones between players depend on the two.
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
