#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// How a skill selects its targets: the main target, the shape of the affected area, its centre, and which units in it
// are affected.
ENUM(MonsterSkillTargetType, Self, Nearest, LowHP, HighHP, HighBattlePower, Owner, CC);
ENUM(MonsterSkillRangeType, SingleTarget, MultiTargetInCircle, MultiTargetInBox, Arc);
ENUM(MonsterWarpTargetType, Self, Target, TargetFromFirst);
ENUM(MonsterSkillApplyType, Enemy, Friend, All);
ENUM(MonsterSkillTargetFilterType, None, FemaleOnly, MaleOnly);

// What triggers a skill. Units choose when to use those with Normal and OnCC. The values between ReactionTrigger_Start
// and ReactionTrigger_End are reactions.
ENUM(MonsterSkillTriggerType, Normal, OnCC, ReactionTrigger_Start = 20, OnDead, OnDamaged, OnBattleStarted, OnEvade,
     HpTrigger, MultiHit, StrongDamage, DropHpRapidly, EveryDamage = 30, HpTriggerOnOff, OnOtherSkill,
     ReactionTrigger_End = 100);
ENUM(BrainTriggerType, None, HPisUnder);

ENUM(MonsterWarpType, None, Teleport, Push, Pull, Dash, BackDash);
ENUM(SpecialEffectType, None, RemoveShield, RemoveGoodBufs, RemoveBadBufs, ConvertHpToMp, ReduceDebuffTime,
     RemoveAllDotDmg, Taunt, RemoveAbnormal);

}  // namespace KelvoBattleLib
