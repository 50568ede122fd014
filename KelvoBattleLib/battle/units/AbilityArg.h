/*
 * Holds the numbers that AbilityCalcParameter reads through its args member while it turns base
 * abilities into battle values. The struct calculates nothing itself. Its defaults stay in force
 * for fields that the loaded JSON lacks, so changing a default also changes battles whose data
 * doesn't set that field. A name says little about the role of a constant: a RATE can be an
 * exponent and a CONST the base of a logarithm, so read the formula before changing a value.
 * FIELDS lists the values to load and store, and sync handles the two party values separately.
 */
#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Constants of the combat formulas in AbilityCalcParameter. Each group with "Hero" in its names defines one curve.
struct AbilityArg : Record {
  // --- maximum HP

  float HP_BASE = -2000, HP_INCPERLV_A = 2.2f;
  // HP_Hero_Totalmon_Inclination_1 is raised to -(Stamina + HP_Hero_Inclination_2), so with -23
  // the power is 1 at Stamina 23. A hero then has 13 * (420 * 1.023 / 1.02) - 3500, about 1976 HP.
  float HP_Hero_Totalmon_Inclination_2 = 0.02f, HP_Hero_Totalmon_Inclination_1 = 1.02f, HP_Hero_Totalmon_1 = 420,
        HP_Hero_Inclination_2 = -23, HP_Hero_Inclination_1 = 13, HP_Hero_base = 3500;

  // --- maximum MP

  float MANA_INCPERLV_A = 5, MANA_INCPERINT_A = 3.5f, MANA_INT_CONST_1 = 1, MANA_INT_CONST_2 = 1.3f;

  // --- defences

  float PHY_DEF_MAX = 10000, MAG_DEF_MAX = 10000, PHY_DEF_RATE_STA = 1.8f, PHY_DEF_RATE_POW = 1.8f, PHY_DEF_RATE = 2.2f,
        PHY_DEF_CONST_1 = 200;
  // PHY_DEF_MAX and MAG_DEF_MAX are divisors and not limits, so raising them lowers the defence. A
  // weighted mean of 100 gives 100^2.2 * 100 / 10000 + 200, about 451. MAG_DEF_CONST_2 scales the
  // whole sum, including MAG_DEF_CONST_1.
  float MAG_DEF_RATE_INT = 1.8f, MAG_DEF_RATE_AGI = 1.8f, MAG_DEF_RATE = 2.2f, MAG_DEF_CONST_1 = 200,
        MAG_DEF_CONST_2 = 1;

  // --- attacks

  float PHYATTACK_INCPERLV = 2.2f, PHYATTACK_STAT_RATE1 = 2, PHYATTACK_STAT_RATE2 = 2.2f, PHYATTACK_CONST_1 = 1500,
        PHYATTACK_CONST_2 = 1500;
  // STAT_RATE1 is added to the base ability and STAT_RATE2 is the exponent of that sum. CONST_1
  // multiplies the power, while CONST_2 is a fixed addition.
  float MAGATTACK_INCPERLV = 2.2f, MAGATTACK_STAT_RATE1 = 2, MAGATTACK_STAT_RATE2 = 2.2f, MAGATTACK_CONST_1 = 1500,
        MAGATTACK_CONST_2 = 1500;
  float ATTDEF_ADD_DEFAULT = 0, MAGATTACK_SKILL_RATE = 2, PHYATTACK_SKILL_RATE = 2;

  // --- recovery

  float HP_RECOVER_RATE_STA = 1.1f, HP_RECOVER_RATE_AGI = 1.1f, HP_RECOVER_RATE = 1.3f, HP_RECOVER_CONST_1 = 0.14f,
        HP_RECOVER_CONST_2 = 30;
  // The HpRecover formula uses this curve for monsters as well, since it doesn't ask whether the
  // character is a hero.
  float HPRecover_Hero_Totalmon_Inclination_2 = 0.02f, HPRecover_Hero_Totalmon_Inclination_1 = 1.01f,
        HPRecover_Hero_Totalmon_1 = 100, HPRecover_Hero_Inclination_2 = -1, HPRecover_Hero_Inclination_1 = 2,
        HPRecover_Hero_base = 210;
  float MP_RECOVER_RATE_INT = 1.1f, MP_RECOVER_RATE_AGG = 0.2f, MP_RECOVER_RATE = 1.5f, MP_RECOVER_CONST_1 = 0.3f,
        MP_RECOVER_CONST_2 = 30;
  // The curve subtracts its base, so the negative MPRecover_Hero_base adds 30.
  float MPRecover_Hero_Totalmon_Inclination_2 = 0.03f, MPRecover_Hero_Totalmon_Inclination_1 = 1.03f,
        MPRecover_Hero_Totalmon_1 = 1.01f, MPRecover_Hero_Inclination_2 = 70, MPRecover_Hero_Inclination_1 = 1.06f,
        MPRecover_Hero_base = -30;

  // --- speeds

  float MOVESPEED_AGI_CONST_1 = 2, MOVESPEED_AGI_CONST_2 = 4;
  // Both CONST_1 values are bases of logarithms, so they must be positive and not 1.
  // ATTACKSPEED_AGG_CONST_2 is an exponent inside the logarithm and therefore acts as a plain
  // factor of 5.
  float ATTACKSPEED_AGG_CONST_1 = 100, ATTACKSPEED_AGG_CONST_2 = 5, ATTACKSPEED_AGG_RATE = 0.8f,
        ATTACKSPEED_AGI_CONST_1 = 10, ATTACKSPEED_AGI_RATE = 0.1f, ATTACKSPEED_CONST = 1.8f;

  // --- critical hits

  float criticalDamageRate = 1.5f, criticalMinChance = 0, criticalMaxChance = 0.5f;
  // The two CONST values are multiplied with each other, to 0.0025. With Strength, Aggressive and
  // Agility at 100 each, the chance is (10 + 30 + 50) * 0.0025 = 0.225.
  float CRITICAL_AGI_RATE = 0.5f, CRITICAL_AGG_RATE = 0.3f, CRITICAL_STR_RATE = 0.1f, CRITICAL_CONST_1 = 2.5f,
        CRITICAL_CONST_2 = 0.001f;

  // --- resistances

  float LIGHTNING_RESIST_DEF_VAL = 1, POISON_RESIST_DEF_VAL = 1, FIRE_RESIST_DEF_VAL = 1, ICE_RESIST_DEF_VAL = 1;
  float RESIST_MIN_VAL = 0.5f, RESIST_MIN_VAL_WITHITEM = 0.1f;
  int RESIST_STATS_INC_LEVEL_MAX = 50;
  float RESIST_STAT_APPLY_RATE = 0.3f;

  // --- evasion

  float EVADE_AGI_RATE = 0.5f, EVADE_CONST_1 = 0.1f, EVADE_CONST_2 = 0.01f;
  // The base nearly cancels the start of the curve: at Agility 0 it gives about 0.160 - 0.157, so
  // 0.003.
  float EVADE_Hero_Totalmon_Inclination_2 = 0.3f, EVADE_Hero_Totalmon_Inclination_1 = 1.008f,
        EVADE_Hero_Totalmon_1 = 0.001f, EVADE_Hero_Inclination_2 = 250, EVADE_Hero_Inclination_1 = 70,
        EVADE_Hero_base = 0.157f;

  // --- damage against defence

  float DAMAGERD_DEF_DENOMINATOR = 100, DAMAGERD_DEF_NUMERATOR = 100, DAMAGERD_DEF_MIN = 5, DAMAGERD_LV_MIN = 5,
        DAMAGERD_LV_RATE = 10;
  float DEFENCE_RATE_CONST = 3, DAMAGE_RATE_CONST = 0.92f;
  // The binary format doesn't have these two. Party experience uses those in GameParameters.
  int PARTYEXPPENALTY_LEVELDIFF_START = 10, PARTYEXPPENALTY_LEVELDIFF_END = 20;
  // Used when the scaled attack doesn't exceed the defence: ratio = 0.75 + attack / defence * 1.
  float UP_DEFENCE_CONST_1 = 1, UP_DEFENCE_CONST_2 = 0.75f;
  // Used when the scaled attack exceeds the defence. UP_ATTACK_DAMAGE_CONST_1 is the base of the
  // logarithm taken of the ratio.
  float UP_ATTACK_CONST_1 = 0.0121f, UP_ATTACK_CONST_2 = 1.85f, UP_ATTACK_DAMAGE_CONST_1 = 2.25f;
  // UP_DEFENCE_DAMAGE_CONST_1 is a logarithm base too. LAST_ADJUST_DAMAGE_CONST_1 scales the
  // result of both branches.
  float UP_DEFENCE_DAMAGE_CONST_1 = 2.25f, UP_DEFENCE_DAMAGE_CONST_2 = 0.1f, LAST_ADJUST_DAMAGE_CONST_1 = 0.3f;
  // By attacker and defender: P for a player, M for a monster.
  float ADJUST_ATK_CONST_1 = 3, ADJUST_ATK_CONST_P2M_1 = 3, ADJUST_ATK_CONST_P2P_1 = 3, ADJUST_ATK_CONST_M2M_1 = 3,
        ADJUST_ATK_CONST_M2P_1 = 3;

  // --- caps

  float MAX_RESIST = 0.8f, MAX_CRITICALRESIST = 0.7f, MAX_ACCURACY = 0.7f, PVP_CC_BASECHANCE_RATE = 1;

  // These are 115 values of 4 bytes each, and a test checks the size of the stored record. A new
  // constant that is missing here keeps its default whatever the data says, unless sync handles it
  // by itself.
  FIELDS(HP_BASE, HP_INCPERLV_A, HP_Hero_Totalmon_Inclination_2, HP_Hero_Totalmon_Inclination_1, HP_Hero_Totalmon_1,
         HP_Hero_Inclination_2, HP_Hero_Inclination_1, HP_Hero_base, MANA_INCPERLV_A, MANA_INCPERINT_A,
         MANA_INT_CONST_1, MANA_INT_CONST_2, PHY_DEF_MAX, MAG_DEF_MAX, PHY_DEF_RATE_STA, PHY_DEF_RATE_POW, PHY_DEF_RATE,
         PHY_DEF_CONST_1, MAG_DEF_RATE_INT, MAG_DEF_RATE_AGI, MAG_DEF_RATE, MAG_DEF_CONST_1, MAG_DEF_CONST_2,
         PHYATTACK_INCPERLV, PHYATTACK_STAT_RATE1, PHYATTACK_STAT_RATE2, PHYATTACK_CONST_1, PHYATTACK_CONST_2,
         MAGATTACK_INCPERLV, MAGATTACK_STAT_RATE1, MAGATTACK_STAT_RATE2, MAGATTACK_CONST_1, MAGATTACK_CONST_2,
         ATTDEF_ADD_DEFAULT, MAGATTACK_SKILL_RATE, PHYATTACK_SKILL_RATE, HP_RECOVER_RATE_STA, HP_RECOVER_RATE_AGI,
         HP_RECOVER_RATE, HP_RECOVER_CONST_1, HP_RECOVER_CONST_2, HPRecover_Hero_Totalmon_Inclination_2,
         HPRecover_Hero_Totalmon_Inclination_1, HPRecover_Hero_Totalmon_1, HPRecover_Hero_Inclination_2,
         HPRecover_Hero_Inclination_1, HPRecover_Hero_base, MP_RECOVER_RATE_INT, MP_RECOVER_RATE_AGG, MP_RECOVER_RATE,
         MP_RECOVER_CONST_1, MP_RECOVER_CONST_2, MPRecover_Hero_Totalmon_Inclination_2,
         MPRecover_Hero_Totalmon_Inclination_1, MPRecover_Hero_Totalmon_1, MPRecover_Hero_Inclination_2,
         MPRecover_Hero_Inclination_1, MPRecover_Hero_base, MOVESPEED_AGI_CONST_1, MOVESPEED_AGI_CONST_2,
         ATTACKSPEED_AGG_CONST_1, ATTACKSPEED_AGG_CONST_2, ATTACKSPEED_AGG_RATE, ATTACKSPEED_AGI_CONST_1,
         ATTACKSPEED_AGI_RATE, ATTACKSPEED_CONST, criticalDamageRate, criticalMinChance, criticalMaxChance,
         CRITICAL_AGI_RATE, CRITICAL_AGG_RATE, CRITICAL_STR_RATE, CRITICAL_CONST_1, CRITICAL_CONST_2,
         LIGHTNING_RESIST_DEF_VAL, POISON_RESIST_DEF_VAL, FIRE_RESIST_DEF_VAL, ICE_RESIST_DEF_VAL, RESIST_MIN_VAL,
         RESIST_MIN_VAL_WITHITEM, RESIST_STATS_INC_LEVEL_MAX, RESIST_STAT_APPLY_RATE, EVADE_AGI_RATE, EVADE_CONST_1,
         EVADE_CONST_2, EVADE_Hero_Totalmon_Inclination_2, EVADE_Hero_Totalmon_Inclination_1, EVADE_Hero_Totalmon_1,
         EVADE_Hero_Inclination_2, EVADE_Hero_Inclination_1, EVADE_Hero_base, DAMAGERD_DEF_DENOMINATOR,
         DAMAGERD_DEF_NUMERATOR, DAMAGERD_DEF_MIN, DAMAGERD_LV_MIN, DAMAGERD_LV_RATE, DEFENCE_RATE_CONST,
         DAMAGE_RATE_CONST, UP_DEFENCE_CONST_1, UP_DEFENCE_CONST_2, UP_ATTACK_CONST_1, UP_ATTACK_CONST_2,
         UP_ATTACK_DAMAGE_CONST_1, UP_DEFENCE_DAMAGE_CONST_1, UP_DEFENCE_DAMAGE_CONST_2, LAST_ADJUST_DAMAGE_CONST_1,
         ADJUST_ATK_CONST_1, ADJUST_ATK_CONST_P2M_1, ADJUST_ATK_CONST_P2P_1, ADJUST_ATK_CONST_M2M_1,
         ADJUST_ATK_CONST_M2P_1, MAX_RESIST, MAX_CRITICALRESIST, MAX_ACCURACY, PVP_CC_BASECHANCE_RATE)
};

}  // namespace KelvoBattleLib
