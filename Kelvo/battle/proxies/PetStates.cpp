/*
 * Switches a pet between three behaviours. Idle trails the owner and hands over to MoveToAttack
 * when the monster moves to a target; that state copies the simulated position until the move is
 * over, then returns to Idle. Attack is entered from outside, after the skill's sequence has
 * started, and ends in Idle too.
 */
#include "Kelvo/battle/proxies/PetStates.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/UnitMotion.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

void IdleState::onEnter(PetProxy& pet) {
  approaching = false;
  // Stopped directly as well, because setMoving returns early if the pet already counts as
  // standing.
  if (pet.character()) pet.character()->StopSequence("move", false, true);
  pet.setMoving(false);
}

void IdleState::onLateUpdate(PetProxy& pet) {
  auto owner = pet.owner();
  auto body = pet.character();
  if (!owner || !body || !body->model) return;
  auto ownerPos = owner->getPos();
  float distance = MathHelper::CalcDist2D(ownerPos, pet.getPos());
  float nearest = pet.petdata().followMin, farthest = pet.petdata().followMax;
  // Two limits keep the pet from starting and stopping all the time: with 2 and 5, it sets off
  // beyond 5 and goes on until it is closer than 2.
  if (approaching) {
    Vector3 way{ownerPos.x - pet.getPos().x, 0, ownerPos.z - pet.getPos().z};
    if (distance > 0) pet.setDir(way);
    body->setRotation(pet.node().worldRot());
    float step = frameTime.smoothDelta * owner->monster()->getMoveSpeed();
    pet.setPos(UnitMotion::followed(pet.getPos(), ownerPos, step, farthest));
    pet.monster()->setPos(pet.getPos());  // the range of its skills is measured from there
    if (distance < nearest) {
      approaching = false;
      pet.setMoving(false);
    }
  } else if (distance > farthest) {
    approaching = true;
    pet.setMoving(true);
  } else {
    body->look(ownerPos);
  }
  if (pet.monster()->isMovingToTarget()) pet.changeState(PetProxy::StateType::MoveToAttack);
}

void MoveToAttackState::onEnter(PetProxy& pet) { pet.setMoving(true); }

void MoveToAttackState::onUpdate(PetProxy& pet, float) {
  if (!pet.owner()) return;
  auto pos = pet.monster()->getPos();
  auto way = pos - pet.getPos();
  // Without a distance there is no direction to turn to.
  if (way.magnitude() > 1e-6f) pet.setDir(way);
  if (pet.character()) pet.character()->setRotation(pet.node().worldRot());
  pet.setPos(pos);
  if (pet.monster()->isMovingToTarget()) return;
  pet.setMoving(false);
  pet.changeState(PetProxy::StateType::Idle);
}

void AttackState::onEnter(PetProxy& pet) {
  pet.setMoving(false);
  seq = pet.character() ? pet.character()->CurSequence() : Text();
}

void AttackState::onUpdate(PetProxy& pet, float) {
  // Also ends if another sequence has replaced the skill's.
  if (!pet.character() || pet.character()->CurSequence() != seq) pet.changeState(PetProxy::StateType::Idle);
}

}  // namespace Kelvo
