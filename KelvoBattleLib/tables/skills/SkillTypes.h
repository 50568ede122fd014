#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Whom a skill aims at, what lies in its area, where the area is centred, and which side it touches.
ENUM(MonsterSkillTargetType, Self, Nearest, LowHP, HighHP, HighBattlePower, Owner, CC);
ENUM(MonsterSkillRangeType, SingleTarget, MultiTargetInCircle, MultiTargetInBox, Arc);
ENUM(MonsterWarpTargetType, Self, Target, TargetFromFirst);
ENUM(MonsterSkillApplyType, Enemy, Friend, All);
ENUM(MonsterSkillTargetFilterType, None, FemaleOnly, MaleOnly);

// Cause that starts a skill: the unit's choice (Normal, OnCC), or a reaction between the two marks.
ENUM(MonsterSkillTriggerType, Normal, OnCC, ReactionTrigger_Start = 20, OnDead, OnDamaged, OnBattleStarted, OnEvade,
     HpTrigger, MultiHit, StrongDamage, DropHpRapidly, EveryDamage = 30, HpTriggerOnOff, OnOtherSkill,
     ReactionTrigger_End = 100);
ENUM(BrainTriggerType, None, HPisUnder);

ENUM(MonsterWarpType, None, Teleport, Push, Pull, Dash, BackDash);
ENUM(SpecialEffectType, None, RemoveShield, RemoveGoodBufs, RemoveBadBufs, ConvertHpToMp, ReduceDebuffTime,
     RemoveAllDotDmg, Taunt, RemoveAbnormal);

}  // namespace KelvoBattleLib
