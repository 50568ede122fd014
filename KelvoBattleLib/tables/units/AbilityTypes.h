/*
 * Defines the numbering of abilities, classes, races and attributes, and sorts abilities into
 * kinds. Most of the checks compare against the first and last enumerator of a run, so the order
 * of the declarations is part of the logic. A value inserted inside a run joins that kind, and it
 * also shifts the numbers after it up to the next explicit one. Group values stand outside the
 * runs they summarize, which keeps a group from counting as one of its own members.
 */
#pragma once
#include "KelvoBattleLib/tables/skills/StateTypes.h"

namespace KelvoBattleLib {

// An ability of a unit. Some values stand for a group of others: AllBase, ClassMainBase, ResistanceAll and so on.
ENUM(MonsterAbilityType, None = -1, Strength, Intelligence, Aggressive, Agility, Stamina, AllBase, ClassMainBase,
     MaxHp = 10, HpRecover, MaxMp, MpRecover, PhysicalAttack, MagicalAttack, PhysicalDefense, MagicalDefense,
     CriticalChance = 20, EvadeChance, MoveSpeed, AttackSpeed, PoisonResist, FireResist, IceResist, LightningResist,
     ResistanceAll, ImmuneToAbnormalState, AllDamRate, AllDefResRate, AllDamReflectRate, Tenacity_Stun, Tenacity_Sleep,
     Tenacity_Dark, Tenacity_Slow, Tenacity_Stone, Tenacity_Charm, Tenacity_Frozen, Tenacity_Silence, Tenacity_Bleed,
     Tenacity_Seal, Tenacity_Fire, Tenacity_Cold, Tenacity_Poisoning, Tenacity_Shock, Tenacity_All, IncreaseImmune,
     IncreaseSummonHp, AllPhysicalDamAbsorbRate, AllMagicDamAbsorbRate, AllPhysicalDamReflectRate,
     AllMagicDamReflectRate, PoisonAttack, FireAttack, IceAttack, LightningAttack, ExpBonus, CooltimeReduce,
     VehicleAbilityIncrease, PetAbilityIncrease, Race_Human, Race_Animal, Race_Sprite, Race_Devil, Race_Plant,
     Race_Undead, Race_Elf, Race_DarkElf, Race_Druid_Deprecated, Race_Dragon, Race_Intelligent, Race_Ghost, Race_Goblin,
     Race_Orc, Race_Ogre, Race_Troll, Race_Insect, Race_Lycan, Race_Giant, Class_Archer, Class_Assassin, Class_Crusader,
     Class_Gunner, Class_Healer, Class_Knight, Class_Saint, Class_Warlock, Class_Warrior, Class_Wizard, HpHeal, MpHeal,
     AllTakenDmgRate, AllDamAbsorbRate, ReduceMPCost, FieldDropBonus, PhysicalResist, PhysicalAttackAttr,
     ExpBonusFieldOnly, CriticalResist, Accuracy, HarvestRateUp, HarvestTimeReduce, PvPDmgRateUp, StateAccuracy_Stun,
     StateAccuracy_Sleep, StateAccuracy_Slow, StateAccuracy_Stone, StateAccuracy_Frozen, StateAccuracy_Silence,
     StateAccuracy_Bleed, StateAccuracy_Fire, StateAccuracy_Cold, StateAccuracy_Poisoning, StateAccuracy_Shock,
     StateAccuracy_All, MaxCount);

// The class that determines the base abilities of a unit at each level.
ENUM(BaseAbilityClassType, None, Low_None = 0, Archer, Assassin, Gunner, Healer, Crusader, Knight, Saint, Wizard,
     Warlock, Warrior, Item_Stats, Item_Basic, Low_Archer, Low_Knight, Low_Warrior, Low_Wizard, Low_Warlock, Low_Healer,
     LowMid_Archer, LowMid_Knight, LowMid_Warrior, LowMid_Wizard, LowMid_Warlock, LowMid_Healer, Mid_Archer, Mid_Knight,
     Mid_Warrior, Mid_Wizard, Mid_Warlock, Mid_Healer, General_Archer, General_Knight, General_Warrior, General_Wizard,
     General_Warlock, General_Healer, High_Archer, High_Knight, High_Warrior, High_Wizard, High_Warlock, High_Healer,
     MiniBoss_Archer, MiniBoss_Knight, MiniBoss_Warrior, MiniBoss_Wizard, MiniBoss_Warlock, MiniBoss_Healer,
     Boss_Archer, Boss_Knight, Boss_Warrior, Boss_Wizard, Boss_Warlock, Boss_Healer, BigBoss_Archer, BigBoss_Knight,
     BigBoss_Warrior, BigBoss_Wizard, BigBoss_Warlock, BigBoss_Healer, Assassin_N024, Assassin_N043, Saint_N011,
     Knight_N009, Knight_N017, Knight_N023, Warlock_N036, Warlock_N041, Warrior_N004, Warrior_N010, Warrior_N015,
     Warrior_N027, Wizard_N006, Wizard_N007, Wizard_N029, Wizard_N042, Buffer_N008, Buffer_N033, High2_Archer,
     High2_Knight, High2_Warrior, High2_Wizard, High2_Warlock, High2_Healer);

// Human to Giant follow the same order as Race_Human to Race_Giant in MonsterAbilityType, with
// Druid in the place of Race_Druid_Deprecated. Dwarf, Monster and ETC have no ability of that
// kind.
ENUM(MonsterRaceGroupType, None, Human, Animal, Sprite, Devil, Plant, Undead, Elf, DarkElf, Druid, Dragon, Intelligent,
     Ghost, Goblin, Orc, Ogre, Troll, Insect, Lycan, Giant, Dwarf, Monster, ETC);

// The order matters to isMagic: Fire to Poison are 1 to 4, and Physical comes right after them as
// 5. NoDamage and None lie below the range and System far above it.
ENUM(AttributeType, NoDamage = -1, None, Fire, Ice, Lightning, Poison, Physical, System = 100);
constexpr bool isMagic(AttributeType attr) { return attr >= AttributeType::Fire && attr <= AttributeType::Poison; }

// --- kinds of abilities

constexpr bool IsBaseAbility(MonsterAbilityType type) {
  // Covers the values 0 to 4. AllBase is 5 and ClassMainBase 6, so both groups fall just outside.
  return type >= MonsterAbilityType::Strength && type <= MonsterAbilityType::Stamina;
}
// Means the two general attack values; attacks tied to an attribute, such as FireAttack, belong to
// isAttrAttackAbility.
constexpr bool isAttackAbility(MonsterAbilityType type) {
  return type == MonsterAbilityType::PhysicalAttack || type == MonsterAbilityType::MagicalAttack;
}
constexpr bool isDefenceAbility(MonsterAbilityType type) {
  // Resistances are not part of this. AllDefResRate is the group that joins both kinds.
  return type == MonsterAbilityType::PhysicalDefense || type == MonsterAbilityType::MagicalDefense;
}
constexpr bool isResistAbility(MonsterAbilityType type) {
  // The four magic resistances are consecutive, 24 to 27, and ResistanceAll follows as 28.
  // PhysicalResist is declared much later, away from that run, so it needs a test of its own.
  return (type >= MonsterAbilityType::PoisonResist && type <= MonsterAbilityType::LightningResist) ||
         type == MonsterAbilityType::PhysicalResist;
}
constexpr bool isAttrAttackAbility(MonsterAbilityType type) {
  // PhysicalAttackAttr is the physical counterpart of the four consecutive attribute attacks and
  // is declared apart from them. It is a different value from PhysicalAttack, which
  // isAttackAbility accepts.
  return (type >= MonsterAbilityType::PoisonAttack && type <= MonsterAbilityType::LightningAttack) ||
         type == MonsterAbilityType::PhysicalAttackAttr;
}
constexpr bool isReflectAbility(MonsterAbilityType type) {
  // AllDamReflectRate is the group of these two and is not accepted itself.
  return type == MonsterAbilityType::AllPhysicalDamReflectRate || type == MonsterAbilityType::AllMagicDamReflectRate;
}
constexpr bool isTenacityAbility(MonsterAbilityType type) {
  // Tenacity_All comes directly after Tenacity_Shock and so stays outside. The tenacity of a new
  // state must stand between Tenacity_Stun and Tenacity_Shock to be recognized here and, through
  // this check, to be included in Tenacity_All.
  return type >= MonsterAbilityType::Tenacity_Stun && type <= MonsterAbilityType::Tenacity_Shock;
}
constexpr bool isStateAccuracyAbility(MonsterAbilityType type) {
  // Works like the tenacity range: StateAccuracy_All follows the last member and is left out.
  return type >= MonsterAbilityType::StateAccuracy_Stun && type <= MonsterAbilityType::StateAccuracy_Shock;
}
constexpr bool isDamageRaceAbility(MonsterAbilityType type) {
  // The run ends at Race_Giant because Class_Archer follows it; the class abilities are no race
  // abilities.
  return type >= MonsterAbilityType::Race_Human && type <= MonsterAbilityType::Race_Giant;
}
bool isMultipleApplingAbility(MonsterAbilityType type);  // whether it stands for a group of abilities

// Returns whether a buff of one type affects the other: they are the same, or one is a group that includes the other.
bool isSameOrInclude(MonsterAbilityType x, MonsterAbilityType y, MonsterAbilityType classMainBase);

// Return the ability that protects against an attribute or a state, or that helps to apply a state. None if there is no
// such ability.
MonsterAbilityType getAttrResistAbility(AttributeType attribute);
MonsterAbilityType getStateTenacityAbility(MonsterStateType state);
// Fewer states have an accuracy than a tenacity: Dark, Charm and Seal yield None here but not
// above.
MonsterAbilityType getStateAccuracyAbility(MonsterStateType state);

}  // namespace KelvoBattleLib
