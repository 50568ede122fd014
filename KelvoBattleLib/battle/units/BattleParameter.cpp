/*
 * Reduces a unit's abilities to speeds, plain attack and defence sums, and one battle power. The
 * power adds an offence part, made of attack, weapon bonus and class factors, to a defence part
 * scaled by rates, and multiplies the sum by terms for attack speed, critical hits and evasion.
 * Its weights are fields of the table, so calcMonsterBattlePower() needs an instance, while the
 * simple calculations are static.
 */
#include "KelvoBattleLib/battle/units/BattleParameter.h"

#include <cmath>

#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace KelvoBattleLib {

using enum MonsterAbilityType;

TABLES(BattleParameter)

void BattleParameter::sync(ISynchronizer& s) {
  s.checkVersion(5);
  fieldList(s);
}

float BattleParameter::calcMoveSpeed(const MonsterAbilityContext& abilities) { return abilities.getAbility(MoveSpeed); }
float BattleParameter::calcAttackSpeed(const MonsterAbilityContext& abilities) {
  return abilities.getAbility(AttackSpeed);
}
float BattleParameter::calcAttackPower(const MonsterAbilityContext& abilities) {
  return abilities.getAbility(PhysicalAttack) + abilities.getAbility(MagicalAttack);
}
float BattleParameter::calcDefensePower(const MonsterAbilityContext& abilities) {
  return abilities.getAbility(PhysicalDefense) + abilities.getAbility(MagicalDefense);
}

namespace {

struct WeaponBonus {
  float physical = 0, magical = 0;
};

// Attack bonus of the weapon. Zero if the weapon raises both kinds of attack.
WeaponBonus weaponBonus(const MonsterInfo& info) {
  auto weapon = info.getEquipItem(ItemSlotType::Equip_Weapon);
  auto row = weapon ? weapon->data() : nullptr;
  // A unit without a weapon, or with one that has no data, gets no bonus.
  if (!row) return {};
  WeaponBonus bonus;
  // Values are assigned, not summed, so the last buff of a kind counts.
  for (auto& buff : row->buffs) {
    if (buff->abilityType == PhysicalAttack) bonus.physical = buff->amount->val;
    if (buff->abilityType == MagicalAttack) bonus.magical = buff->amount->val;
  }
  // A weapon with 30 physical and 20 magical yields {0, 0}, one with 30 physical alone {30, 0}.
  return {bonus.magical > 0 ? 0 : bonus.physical, bonus.physical > 0 ? 0 : bonus.magical};
}

// Scales the magical attack by the attributes that the class uses.
template <class Value>
float byAttributes(std::string_view race, float attack, Value a) {
  if (race == "Panacea") return attack * a(LightningAttack);
  if (race == "Crusader") return attack * 0.5f * a(LightningAttack);
  if (race == "DarkMage") return attack * a(PoisonAttack);
  // The mean of three attributes: an attack of 100 with 0.6, 0.3 and 0.3 becomes 40.
  if (race == "DarkWizard") return attack * (a(FireAttack) + a(LightningAttack) + a(IceAttack)) / 3;
  if (race == "SwordMaster")
    return attack * (a(PhysicalAttackAttr) + a(PoisonAttack) + a(LightningAttack) + a(FireAttack) + a(IceAttack)) / 5;
  return attack;
}

// Holds pointers to members, so the factors are read from the instance in use and not fixed to the
// defaults. A race that isn't listed keeps its offence unchanged.
constexpr struct {
  std::string_view race;
  float BattleParameter::* factor;
} classes[] = {
    {"Babarian", &BattleParameter::bpMult_Babarian},       {"ShadowArrow", &BattleParameter::bpMult_ShadowArrow},
    {"Panacea", &BattleParameter::bpMult_Panacea},         {"Crusader", &BattleParameter::bpMult_Crusader},
    {"DarkMage", &BattleParameter::bpMult_DarkMage},       {"DarkWizard", &BattleParameter::bpMult_DarkWizard},
    {"SwordMaster", &BattleParameter::bpMult_SwordMaster},
};

}  // namespace

// The order of the additions is the same as on the servers, so that the results are identical to the last bit.
int BattleParameter::calcMonsterBattlePower(const MonsterInfo& info, const MonsterAbilityContext& abilities) const {
  auto a = [&](MonsterAbilityType type) { return abilities.getAbility(type); };
  auto race = info.raceType.rtype();
  auto weapon = weaponBonus(info);

  // With a weight of 1, a bonus of 20, an attack of 100 and a damage rate of 0.1, this gives 120,
  // then 132 before the attributes. The damage rate affects only the magical part.
  float magical = (weapon.magical + a(MagicalAttack)) * bpMult_MagicalAttack;
  magical = byAttributes(race, magical + magical * a(AllDamRate), a);
  float offence = magical + (weapon.physical + a(PhysicalAttack)) * bpMult_PhysicalAttack;
  for (auto& entry : classes)
    if (entry.race == race) offence *= this->*entry.factor;

  // The brackets matter, since float additions in another order can round differently.
  float resist = a(PhysicalResist) + (a(PoisonResist) + (a(IceResist) + a(FireResist) + a(LightningResist)));
  float defence = a(MaxHp) * bpMult_MaxHp + a(MaxMp) * bpMult_MaxMp + a(HpRecover) * bpMult_HpRecover +
                  a(MpRecover) * bpMult_MpRecover + a(PhysicalDefense) * bpMult_PhysicalDefense +
                  (resist + 1) * (bpMult_MagicalDefense * a(MagicalDefense));
  // All of these raise the defence part only: rates of 0.2 in total count it 1.2 times.
  float rates = abilities.getTenacitySum() + a(AllDamAbsorbRate) + a(AllPhysicalDamAbsorbRate) +
                a(AllMagicDamAbsorbRate) + a(AllDamReflectRate) + a(AllPhysicalDamReflectRate) +
                a(AllMagicDamReflectRate);
  // The power is computed in double and narrowed after the subtraction. With the default
  // constants, an attack speed of 2 gives about 2.44 - 1.12 = 1.32.
  auto speed = float(std::pow(double(a(AttackSpeed) * bpMult_AttackSpeed), double(bp_attackspeed_expo)) -
                     double(bp_attackspeed_nur));
  return toInt((offence + defence * (rates + 1)) * speed * 10 * (a(CriticalChance) * bpMult_CriticalChance + 1) *
               (a(EvadeChance) * bpMult_EvadeChance + 1));
}

}  // namespace KelvoBattleLib
