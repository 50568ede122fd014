/*
 * Multiplies the damage rate and the state amounts of a skill's oper0 by a strength that belongs
 * to the unit. A pet takes this strength from its table row and level, and its damage is also
 * multiplied by its owner's initial attack power.
 */
#include "KelvoBattleLib/battle/skills/SkillModifier.h"

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/PetSkillLevelTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"

namespace KelvoBattleLib {

List<Ref<SkillModifier>> SkillModifier::of(Monster& unit) {
  if (!unit.isPet()) return empty;
  return {make<PetSkillModify>(unit)};
}

// The buff units are replaced and not changed, since others may hold references to the old ones.
static void scale(SkillOperation& oper, float damage, float buffs) {
  if (oper.damageOp) oper.damageOp->dmgRate *= damage;
  if (!oper.abnormalStateOp) return;
  for (auto& unit : oper.abnormalStateOp->units)
    unit = make<SkillBuffUnit>(unit->abilityType, unit->amount->SameType(unit->amount->val * buffs));
}

void SkillModifier::applySkill(SkillData& skill) const {
  if (isNotAvail() || !skill.oper0) return;
  auto* owner = self_.owner() ? self_.owner() : &self_;
  auto& damage = skill.oper0->damageOp;
  // With an attack power of 200 and a strength of 0.5, a dmgRate of 1.2 becomes 120, while a buff
  // of 10 becomes 5.
  float attack = damage ? owner->abilities().getInitialAttackPower(damage->attrType) : 1;
  scale(*skill.oper0, attack * ability().val, ability().val);
}

bool HeroSkillModify::isNotAvail() const { return !self_.isPlayer(); }
void HeroSkillModify::applySkill(SkillData& skill) const {
  if (!isNotAvail() && skill.oper0) scale(*skill.oper0, ability().val, ability().val);
}

// Falls back to a rate of 1 if the unit is no pet or one of the two rows is missing.
static Ref<const Amount> strengthOf(const Monster& pet) {
  auto row = pet.isPet() ? Data::GetPetData(Text(pet.getInfo().raceType.rtype())) : nullptr;
  auto level = row ? Data::row<PetSkillLevelTable>(pet.Level()) : nullptr;
  return level ? make<Amount>(level->GetValue(int(row->petSkillLevelType))) : Amount::Rate(1);
}
PetSkillModify::PetSkillModify(Monster& self) : SkillModifier(self, strengthOf(self)) {}
bool PetSkillModify::isNotAvail() const { return !self_.isPet() || !self_.owner(); }

}  // namespace KelvoBattleLib
