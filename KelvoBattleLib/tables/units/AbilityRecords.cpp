/*
 * Converts amounts to and from table cells and display texts, and gives access to abilities by
 * type or index. An amount is a number of points or a rate, and a rate is kept as a fraction, so
 * 12.5% is 0.125. The base abilities share one array of member pointers, through which they are
 * read, set and added.
 */
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

#include <cmath>

#include "KelvoBattleLib/tables/Cells.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

RECORDS(SkillBuffUnit, BaseAbilityValues, BonusAbility, AbilityValueSet)

void Amount::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return ISynchronizer::visitLists(s, *this);
  // An amount that isn't set is written as an empty cell.
  if (!s.reading() && type == Type() && val == 0) return Cells::of(s).skip(1);
  // Used for writing only. On reading, the cell decides it, which is why the type is set after the
  // call.
  bool isRate = type == Type::RATE;
  syncAmount(s, isRate, val);
  if (s.reading()) type = isRate ? Type::RATE : Type::POINT;
}

std::string toText(const Amount& amount) {
  return amount.type == Amount::Type::POINT ? format("{0:0.0}", amount.val) : format("{0}%", amount.val * 100);
}

std::string Amount::ToString2(int cipher) const {
  // Compensates for the rounding error of a rate such as 0.29, which is slightly less as a float.
  float value = val + float(std::pow(0.1, std::pow(2, cipher + 2)));
  auto how = "F" + std::to_string(cipher);
  return type == Type::POINT ? FormatValue(value).text(how) : FormatValue(value * 100).text(how) + "%";
}

Amount::Type ConvertAmountTypeByAbilityType(MonsterAbilityType type, Amount::Type amountType) {
  using enum MonsterAbilityType;
  // Both ends of a pair are included, and the pairs depend on the order of the enum: an ability
  // inserted between two ends turns into points only. A rate for CriticalChance becomes points,
  // while one for MoveSpeed stays a rate.
  constexpr std::pair<MonsterAbilityType, MonsterAbilityType> pointsOnly[] = {
      {CriticalChance, EvadeChance}, {PoisonResist, LightningResist}, {AllDamRate, Tenacity_Shock},
      {IncreaseImmune, Race_Giant},  {AllTakenDmgRate, PvPDmgRateUp},
  };
  for (auto [first, last] : pointsOnly)
    if (first <= type && type <= last) return Amount::Type::POINT;
  return amountType;
}

namespace {

// Indexed by the number of the ability, so the order must be that of the enum, starting at 0.
// IsBaseAbility has to be asked first, as other numbers would reach past the end.
constexpr float BaseAbilityValues::* baseAbilities[] = {&BaseAbilityValues::Strength, &BaseAbilityValues::Intelligence,
                                                        &BaseAbilityValues::Aggressive, &BaseAbilityValues::Agility,
                                                        &BaseAbilityValues::Stamina};

}  // namespace

float BaseAbilityValues::getValue(MonsterAbilityType type) const {
  return IsBaseAbility(type) ? this->*baseAbilities[int(type)] : 0;
}

void BaseAbilityValues::setValue(MonsterAbilityType type, float value) {
  if (IsBaseAbility(type)) this->*baseAbilities[int(type)] = value;
}

void BaseAbilityValues::Add(const BaseAbilityValues& other) {
  for (auto ability : baseAbilities) this->*ability += other.*ability;
}

float MonsterHexagonAbilities::getValue(int idx) const {
  // This is the order of the axes, which differs from that of the fields: index 1 is agility and
  // index 5 is stamina.
  const int axes[] = {battle, agility, intelligence, perception, defense, stamina};
  return idx >= 0 && idx < 6 ? float(axes[idx]) : 0;
}

}  // namespace KelvoBattleLib
