/*
 * Names the states that a unit can be in, the events that count towards the end of a state, and
 * the kinds of damage for shields. OnTime and None have the same value 0 among the events, so code
 * can't tell them apart.
 */
#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Names without a number continue from the one before: Stun is 1, ItemSetBuffStrengthen_3 is 303
// and Bleed is 1000001. A name inserted within a run shifts those after it up to the next explicit
// number.
ENUM(MonsterStateType, NoState = -1, None, Stun, Sleep, Slow, Stone, Frozen, Silence, Berserker = 100, Immune, Growth,
     FlagHolder, GuildPvPRespawn, OnePunch, HolySwordQuest, PartyExpBonus, Return, DropBoxMoveSpeed = 150,
     DropBoxAttackSpeed, DropBoxMaxHp, DropBoxCriticalChance, DropBoxEvadeChance, DropBoxPhysicalAttack,
     DropBoxMagicalAttack, DropBoxPhysicalDefence, DropBoxMagicalDefence, PK = 200, Peace, ItemSetBuffStrengthen = 300,
     ItemSetBuffStrengthen_1, ItemSetBuffStrengthen_2, ItemSetBuffStrengthen_3, ItemSetBuffStrengthen_4,
     ItemSetBuffStrengthen_5, ItemSetBuffStrengthen_6, ItemSetBuffStrengthen_7, ItemSetBuffStrengthen_8,
     ItemSetBuffStrengthen_9, ItemSetBuffStrengthen_10, ItemSetBuffStrengthen_11, ItemSetBuffStrengthen_12,
     ItemSetBuffStrengthen_13, ItemSetBuffStrengthen_14, ItemSetBuffStrengthen_15, ItemSetBuffGrade = 350,
     ItemSetBuffGrade_C, ItemSetBuffGrade_B, ItemSetBuffGrade_A, ItemSetBuffGrade_R, ItemSetBuffGrade_RS,
     DONOTUSEBELOW = 1000000, Bleed, Fire, Cold, Poisoning, Shock, Dark, Charm, Seal, Disappear, Sheep, CheatHide);

// The event that is counted for a state which ends after a number of events.
ENUM(MonsterStateEventType, None, OnAttack, OnBeAttacked, OnTime = 0);

// The type of damage that a shield absorbs.
ENUM(ShieldType, All, Physical, Magic);

}  // namespace KelvoBattleLib
