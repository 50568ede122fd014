#pragma once
#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

class MonsterAbilityContext;
struct MonsterInfo;

// Constants of battles, besides those of the formulas in AbilityCalcParameter. Times are in seconds.
struct BattleParameter : KeyValueTable {
  float LimitChaseTimeToChangeSkill = 5;
  float globalSkillCooltime = 1;  // minimum delay of all other skills after the use of one
  float reduceAttackDelayRate = 0.001f;
  float minAttackDelay = 0.5f;
  float potionCooltime = 5;
  float playerSight = 10;

  // --- automatic movement of the hero

  float NpcMoveToDist2 = 3;  // distance at which the hero stops
  float NpcShowOperateBtnDist = 7;
  float HuntQuestDist = 3;
  float ResourceQuestDist = 3;
  float autoVehicleTime = 3;  // the hero mounts by itself after walking this long, if autoVehicleDist is left to walk
  float autoVehicleDist = 10;

  // --- states

  float slowStateRate = 0.7f;  // factor for the unit's own clock
  float berserkerStateRate = 1.3f;
  float berserkerStateDamRate = 0.3f;  // additional damage that the unit takes
  float maxCooltimeReduce = 0.4f;
  float actionDelayAfterSetTarget = 0.6f;
  float petAttackApproachDuration = 0.6f;

  // --- limit for the number of attackers of a unit

  float AggroScoreMax = 200;
  float AggroScoreLimitToSetTarget = 100;
  float AggroScoreDecreaseSpeed = 10;
  float AggroScorePerSetTarget = 30;

  // --- battle power

  float bp_attackspeed_expo = 1.285f, bp_attackspeed_nur = 1.12f;
  float bpMult_MaxHp = 4.2f, bpMult_MaxMp = 4, bpMult_HpRecover = 4, bpMult_MpRecover = 5;
  float bpMult_PhysicalAttack = 1, bpMult_MagicalAttack = 1, bpMult_PhysicalDefense = 1, bpMult_MagicalDefense = 1;
  float bpMult_AttackSpeed = 1, bpMult_CriticalChance = 0.5f, bpMult_EvadeChance = 0.7f;
  float bpMult_Babarian = 1.85f, bpMult_ShadowArrow = 0.9f, bpMult_Panacea = 0.55f, bpMult_Crusader = 1.9f,
        bpMult_DarkMage = 2.2f, bpMult_DarkWizard = 2.2f, bpMult_SwordMaster = 2.15f;

  FIELDS(LimitChaseTimeToChangeSkill, globalSkillCooltime, reduceAttackDelayRate, minAttackDelay, potionCooltime,
         playerSight, NpcMoveToDist2, NpcShowOperateBtnDist, HuntQuestDist, ResourceQuestDist, autoVehicleTime,
         autoVehicleDist, slowStateRate, berserkerStateRate, berserkerStateDamRate, maxCooltimeReduce,
         actionDelayAfterSetTarget, petAttackApproachDuration, AggroScoreMax, AggroScoreLimitToSetTarget,
         AggroScoreDecreaseSpeed, AggroScorePerSetTarget, bp_attackspeed_expo, bp_attackspeed_nur, bpMult_MaxHp,
         bpMult_MaxMp, bpMult_HpRecover, bpMult_MpRecover, bpMult_PhysicalAttack, bpMult_MagicalAttack,
         bpMult_PhysicalDefense, bpMult_MagicalDefense, bpMult_AttackSpeed, bpMult_CriticalChance, bpMult_EvadeChance,
         bpMult_Babarian, bpMult_ShadowArrow, bpMult_Panacea, bpMult_Crusader, bpMult_DarkMage, bpMult_DarkWizard,
         bpMult_SwordMaster)

  static float calcMoveSpeed(const MonsterAbilityContext& abilities);
  static float calcAttackSpeed(const MonsterAbilityContext& abilities);
  static float calcActionSpeed(float attackSpeed) { return attackSpeed; }
  static float calcAttackPower(const MonsterAbilityContext& abilities);
  static float calcDefensePower(const MonsterAbilityContext& abilities);
  // Returns the battle power, a single number for the strength of a character.
  int calcMonsterBattlePower(const MonsterInfo& info, const MonsterAbilityContext& abilities) const;
};

}  // namespace KelvoBattleLib
