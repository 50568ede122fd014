#pragma once
#include "KelvoBattleLib/tables/Columns.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"

namespace KelvoBattleLib {

// A fixed number, or a fraction of a base value. Written as 5 or 12% in table lines.
struct Amount : Record {
  ENUM(Type, POINT = 1, RATE);  // 0 if it isn't set

  Type type{};
  float val = 0;
  Amount() = default;
  Amount(Type t, float v) : type(t), val(v) {}
  FIELDS(named("_type", type), named("_val", val))
  MEMBERS(type, val)

  static Ref<Amount> Point(float v) { return make<Amount>(Type::POINT, v); }
  static Ref<Amount> Rate(float v) { return make<Amount>(Type::RATE, v); }
  Ref<Amount> SameType(float v) const { return make<Amount>(type, v); }

  float calc(float basis) const { return type == Type::RATE ? val * basis : val; }
  std::string ToString2(int cipher) const;  // with `cipher` decimal places
};
std::string toText(const Amount& amount);  // such as "3.0" or "12.5%"

// Returns how an amount is added to an ability. Abilities that are fractions or factors themselves treat a rate as
// points.
Amount::Type ConvertAmountTypeByAbilityType(MonsterAbilityType type, Amount::Type amountType);

// A change of one ability. Units identify it by its address, so it must not change while it is applied.
struct SkillBuffUnit : Record {
  MonsterAbilityType abilityType{};
  Ref<const Amount> amount;
  SkillBuffUnit() = default;
  SkillBuffUnit(MonsterAbilityType type, Ref<const Amount> a) : abilityType(type), amount(std::move(a)) {}
  bool isNull() const { return abilityType == MonsterAbilityType::None; }
  FIELDS(abilityType, amount)
  COLUMNS(orElse(abilityType, MonsterAbilityType::None), orElse(amount, make<Amount>()))
};
using BuffUnits = List<Ref<const SkillBuffUnit>>;

struct BaseAbilityValues : Record {
  float Strength = 0;
  float Intelligence = 0;
  float Aggressive = 0;
  float Agility = 0;
  float Stamina = 0;
  FIELDS(Strength, Intelligence, Aggressive, Agility, Stamina)

  // All other abilities are read as 0 and can't be set.
  float getValue(MonsterAbilityType type) const;
  void setValue(MonsterAbilityType type, float value);
  void Add(const BaseAbilityValues& other);
};

// An additional ability of a race, besides those of its class.
struct BonusAbility : Record {
  MonsterAbilityType type{};
  float point = 0;
  bool isNull() const { return type == MonsterAbilityType::None; }
  FIELDS(type, point)
  COLUMNS(orElse(lenient(type), MonsterAbilityType::None), point)
};

// The values of an ability for one grade of items.
struct AbilityValueSet : Record {
  List<float> values;
  FIELDS(values)
};

// The values of a chart with six axes.
struct MonsterHexagonAbilities {
  int battle = 0, stamina = 0, defense = 0, intelligence = 0, perception = 0, agility = 0;
  float getValue(int idx) const;
};

// The slot that a buff from an item takes on a unit.
ENUM(BuffItemSlotType, Cook_Atk = 1, Cook_Def, Alchemy_Atk, Alchemy_Def, GuildBuff, Alchemy_Immune, HpPotion = 10,
     MpPotion);

}  // namespace KelvoBattleLib
