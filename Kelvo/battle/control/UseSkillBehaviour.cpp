/*
 * Carries out one use of a skill, from walking up to the target to casting. Each call of action()
 * fails if the target is dead, orders or awaits a move while the target is out of reach, and
 * otherwise casts through the SkillUseHandler once the unit is idle. Processing leaves the work to
 * a later call; a refused move or cast ends in Failed. approach() remembers where the target
 * stood, and isTargetMoved() compares with that to decide whether the path must be built anew.
 */
#include "Kelvo/battle/control/UseSkillBehaviour.h"

#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

UseSkillBehaviour::UseSkillBehaviour(int skillRunId, Ref<Skill> skill, SkillTarget target)
    : skillRunId_(skillRunId), skill_(std::move(skill)), target_(std::move(target)) {}
UseSkillBehaviour::~UseSkillBehaviour() = default;

// Slightly less than the skill's range, so that a moving target is still in range when the skill begins.
float UseSkillBehaviour::reach() const {
  constexpr float margin = 0.5f;
  float maxDist = skill_->getData().maxDist;
  // A range of 0.5 or less is kept whole, as subtracting would leave zero or less: 3 gives 2.5,
  // but 0.5 stays 0.5.
  return maxDist > margin ? maxDist - margin : maxDist;
}

bool UseSkillBehaviour::isTargetDead(const Monster& unit) const {
  // A target without a monster counts as not dead, so the skill goes on.
  auto* monster = target_.getMonster(unit.world());
  return monster && monster->IsDead();
}

bool UseSkillBehaviour::isTargetMoved(const Monster& unit) const {
  // Compared with a squared distance, so the target may drift about 1.4 units before a new path is
  // due. Without any path yet it counts as moved.
  constexpr float farSq = 2;
  return !lastTargetPosOfPath_ || MathHelper::CalcDist2DSq(*lastTargetPosOfPath_, target_.getPos(unit.world())) > farSq;
}

bool UseSkillBehaviour::isOutOfReach(const Monster& hero) const {
  return !hero.isTargetInDist(hero.getPos(), target_, reach());
}

HeroBehaviour::Status UseSkillBehaviour::approach(Monster& unit, SkillUseHandler& useHandler) {
  lastTargetPosOfPath_ = target_.getPos(unit.world());
  isTargetUnreachable = !useHandler.moveToTarget(unit, target_, reach());
  return isTargetUnreachable ? Status::Failed : Status::Processing;
}

HeroBehaviour::Status UseSkillBehaviour::use(Monster& unit, SkillUseHandler& useHandler) const {
  return useHandler.useSkill(unit, skillRunId_, skill_->getSkillType(), target_) ? Status::Completed : Status::Failed;
}

HeroBehaviour::Status UseSkillBehaviour::action(Monster& hero, SkillUseHandler& useHandler, bool) {
  if (isTargetDead(hero)) return Status::Failed;
  if (!hero.isPet() && isOutOfReach(hero)) {
    // Building a path on each call is avoided: a hero under way to a target that has hardly moved
    // just goes on. One without speed waits instead of failing.
    bool onItsWay = !hero.isIdle({.includeMoving = true}) && !isTargetMoved(hero);
    return hero.getMoveSpeed() > 0 && !onItsWay ? approach(hero, useHandler) : Status::Processing;
  }
  if (!hero.isIdle({}) || isAboutToDie(hero)) return Status::Processing;
  return use(hero, useHandler);
}

// Returns whether the projectile of a basic attack, already in flight, will kill the target.
bool UseSkillBehaviour::isAboutToDie(Monster& hero) const {
  constexpr float maxFlightSeconds = 2;
  auto* victim = target_.getMonster(hero.world());
  if (!victim || victim->isPlayer()) return false;
  return hero.skillMgr.getProjectiles().any([&](const Ref<Projectile>& projectile) {
    auto& skill = projectile->skill();
    auto& operation = skill.getData().oper0;
    // The limit on flight time also bounds the wait in action(), which holds the skill back for as
    // long as this method returns true.
    if (!skill.isDefault() || projectile->elapsedTicks() > GameTime::secToTicks(maxFlightSeconds) ||
        projectile->target().monsterUid != victim->getUid() || !operation || !operation->damageOp)
      return false;
    auto& harm = *operation->damageOp;
    // Each projectile is judged alone: two that would do 60 each to a victim with 100 hit points
    // don't hold the skill back.
    DamageInfo damage(harm.attrType, 0, false, false);
    AbilityCalcParameter::calcDamage(hero.abilities(), harm.attrType, harm.dmgRate, damage);
    victim->calcTakingDamage(&hero, hero.Level(), damage);
    victim->decreaseShieldHp(damage, false);
    return damage.dmg >= victim->getCurHp();
  });
}

HeroBehaviour::Status UseSkillBehaviourPet::action(Monster& pet, SkillUseHandler& useHandler, bool) {
  if (isTargetDead(pet)) return Status::Failed;
  auto figure = WorldProxy::instance ? WorldProxy::instance->findPetProxyByUid(pet.getUid()) : nullptr;
  // Without a figure there is no position to measure from, so the use fails at once.
  if (!figure) return Status::Failed;
  if (!pet.isTargetInDist(figure->getPos(), target(), reach())) {
    if (pet.getMoveSpeed() > 0 && (pet.isIdle({.includeMoving = true}) || isTargetMoved(pet)))
      return approach(pet, useHandler);
    return Status::Processing;
  }
  return pet.isIdle({}) ? use(pet, useHandler) : Status::Processing;
}

}  // namespace Kelvo
