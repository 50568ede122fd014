/*
 * Decides which abilities a buff reaches and which ability answers an attribute or a state.
 * isSameOrInclude tries includes in both directions, and includes relies on the range checks of
 * the header for the members of a group. The state lookups share one constant table, so a state's
 * tenacity and accuracy stay side by side. None is the answer wherever nothing fits.
 */
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

#include <algorithm>

namespace KelvoBattleLib {
namespace {

using enum MonsterAbilityType;

// Tells whether type is a member of group. The group value itself is not a member, since the range
// checks leave it out; isSameOrInclude covers that case with x == y.
bool includes(MonsterAbilityType group, MonsterAbilityType type, MonsterAbilityType classMainBase) {
  switch (group) {
    case AllBase:
      return IsBaseAbility(type);
    case ClassMainBase:
      // classMainBase may be None, and without the second test ClassMainBase would then include
      // None.
      return type == classMainBase && type != None;
    case AllDefResRate:
      return isDefenceAbility(type) || isResistAbility(type);
    case ResistanceAll:
      return isResistAbility(type);
    case AllDamReflectRate:
      return isReflectAbility(type);
    case Tenacity_All:
      return isTenacityAbility(type);
    case StateAccuracy_All:
      return isStateAccuracyAbility(type);
    default:
      return false;
  }
}

// The two lookups below scan this table from the top, so a state needs one row here to get its
// abilities. None in the last column marks a state that has a tenacity but no accuracy.
constexpr struct {
  MonsterStateType state;
  MonsterAbilityType tenacity, accuracy;
} stateAbilities[] = {
    {MonsterStateType::Stun, Tenacity_Stun, StateAccuracy_Stun},
    {MonsterStateType::Sleep, Tenacity_Sleep, StateAccuracy_Sleep},
    {MonsterStateType::Slow, Tenacity_Slow, StateAccuracy_Slow},
    {MonsterStateType::Stone, Tenacity_Stone, StateAccuracy_Stone},
    {MonsterStateType::Frozen, Tenacity_Frozen, StateAccuracy_Frozen},
    {MonsterStateType::Silence, Tenacity_Silence, StateAccuracy_Silence},
    {MonsterStateType::Bleed, Tenacity_Bleed, StateAccuracy_Bleed},
    {MonsterStateType::Fire, Tenacity_Fire, StateAccuracy_Fire},
    {MonsterStateType::Cold, Tenacity_Cold, StateAccuracy_Cold},
    {MonsterStateType::Poisoning, Tenacity_Poisoning, StateAccuracy_Poisoning},
    {MonsterStateType::Shock, Tenacity_Shock, StateAccuracy_Shock},
    {MonsterStateType::Dark, Tenacity_Dark, None},
    {MonsterStateType::Charm, Tenacity_Charm, None},
    {MonsterStateType::Seal, Tenacity_Seal, None},
};

}  // namespace

bool isMultipleApplingAbility(MonsterAbilityType type) {
  constexpr MonsterAbilityType groups[] = {AllBase,       ClassMainBase,     AllDamRate,   AllDefResRate,
                                           ResistanceAll, AllDamReflectRate, Tenacity_All, StateAccuracy_All};
  return std::ranges::find(groups, type) != std::end(groups);
}

// The order of x and y doesn't matter: FireResist with ResistanceAll gives the same result either
// way round. Two overlapping groups such as AllDefResRate and ResistanceAll don't match each
// other, because membership is tested for single abilities.
bool isSameOrInclude(MonsterAbilityType x, MonsterAbilityType y, MonsterAbilityType classMainBase) {
  return x == y || includes(x, y, classMainBase) || includes(y, x, classMainBase);
}

MonsterAbilityType getAttrResistAbility(AttributeType attribute) {
  switch (attribute) {
    case AttributeType::Fire:
      return FireResist;
    case AttributeType::Ice:
      return IceResist;
    case AttributeType::Lightning:
      return LightningResist;
    case AttributeType::Poison:
      return PoisonResist;
    case AttributeType::Physical:
      return PhysicalResist;
    default:
      return None;
  }
}

MonsterAbilityType getStateTenacityAbility(MonsterStateType state) {
  for (auto& abilities : stateAbilities)
    if (abilities.state == state) return abilities.tenacity;
  return None;
}

MonsterAbilityType getStateAccuracyAbility(MonsterStateType state) {
  for (auto& abilities : stateAbilities)
    if (abilities.state == state) return abilities.accuracy;
  return None;
}

}  // namespace KelvoBattleLib
