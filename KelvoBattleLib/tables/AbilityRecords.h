#pragma once
#include "KelvoBattleLib/tables/AbilityTypes.h"

namespace KelvoBattleLib {

// A flat value, or a fraction of a base.
struct Amount : Record {
  ENUM(Type, POINT = 1, RATE);  // 0 in a new one

  Type type{};
  float val = 0;
  Amount() = default;
  Amount(Type t, float v) : type(t), val(v) {}
  FIELDS(named("_type", type), named("_val", val))
};

// One ability change. A unit's abilities know it by identity, so it must not change while it is applied.
struct SkillBuffUnit : Record {
  MonsterAbilityType abilityType{};
  Ref<Amount> amount;
  SkillBuffUnit() = default;
  SkillBuffUnit(MonsterAbilityType type, Ref<Amount> a) : abilityType(type), amount(std::move(a)) {}
  FIELDS(abilityType, amount)
};

struct BaseAbilityValues : Record {
  float Strength = 0;
  float Intelligence = 0;
  float Aggressive = 0;
  float Agility = 0;
  float Stamina = 0;
  FIELDS(Strength, Intelligence, Aggressive, Agility, Stamina)
};

// What units of one race have beyond their class.
struct BonusAbility : Record {
  MonsterAbilityType type{};
  float point = 0;
  FIELDS(type, point)
};

}  // namespace KelvoBattleLib
