/*
 * Moves the figure of a battle unit on screen after the unit in the simulation. Each frame the
 * animation runs first, then a rider is put on its saddle, and then pos_ advances by stick, by
 * path or towards stopPos_, unless the unit is dead or the battle is paused. pos_ is the position
 * that movement continues from, while the node shows it, at times with a correction or a shake
 * added. Pushes, pulls and dashes are coroutines that write pos_ frame by frame, with the current
 * one held in forced_; a shake touches the node alone.
 */
#include "engine/play/ShowRandom.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/UnitMotion.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/StayOnGround.h"
#include "Kelvo/world/models/Vehicle.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

// --- per-frame update

void Combatant::onFrame() {
  if (!character_) return;
  character_->update();
  if (sheep_) sheep_->update();
  seatRider();
  if (isDead_) return;
  // Without a world proxy or simulation the figure counts as not paused and keeps following.
  bool paused = worldProxy_ && worldProxy_->simul() && worldProxy_->simul()->isPaused();
  if (!paused) follow();
  setAniMoving(!paused && moving());
}

void Combatant::seatRider() {
  if (!character_->model) return;
  auto& model = *character_->model;
  if (!vehicle_ || !vehicle_->linkBone) {
    if (!model.pos().Equals({})) model.setPos({});
    return;
  }
  auto turn = vehicle_->getLinkRotation();
  // The hip offset is turned like the rider and subtracted, so that the hip and not the root meets
  // the saddle: with no rotation, a hip 1 above the root and a link point at height 1.5, the root
  // goes to 0.5.
  auto hip = riderHip_ ? turn * riderHip_->pos() : Vector3();
  character_->setRotation(turn);
  character_->setPosition(vehicle_->linkBone->worldPos() + vehicle_->linkPos() - hip);
}

void Combatant::follow() {
  float seconds = monster_->getTimeScale() * BattleTime::deltaTime();
  // A direction of 0 or more means the stick is held, and it wins over a target the unit is
  // walking to.
  if (monster_->getMoveDir() >= 0)
    followStick(seconds);
  else if (!monster_->isMovingToTarget())
    updateStopped();
  else if (followPath(seconds))
    character_->StopSequence("move", false, true);
}

void Combatant::followStick(float seconds) {
  if (seconds == 0 || !monster_->canMove()) return;
  auto dir = MathHelper::DirIdxToDir(monster_->getMoveDir());
  float speed = monster_->getMoveSpeed();
  auto next = MoveByPadAction::move(speed * seconds, pos_, dir, monster_->world());
  turn(dir);
  if (UnitMotion::isFarFromSimulation(next, monster_->getPos())) MYLOG::Log("Move", "Fixed Move");
  auto step = UnitMotion::byStick(pos_, next, monster_->getPos(), speed, BattleTime::deltaTime());
  pos_ = step.pos;
  node().setWorldPos(step.shown);
}

bool Combatant::followPath(float seconds) {
  if (seconds == 0 || !monster_->canMove()) return false;
  auto& move = monster_->moveToTarget();
  // Nearness is measured from the unit in the simulation, not from pos_, which may differ from it.
  auto near = monster_->isTargetInDist(monster_->getPos(), move.getTarget(), move.getMoveToDist());
  if (near) return true;
  int pathIdx = move.getPathIdx();
  // The step is capped by the remaining distance: at speed 4, 0.1 seconds would give 0.4, but with
  // 0.3 left the figure goes 0.3.
  float way = std::min(std::max(near.remainDist, 0.f), monster_->getMoveSpeed() * seconds);
  auto next = move.getPath().move(way, pos_, pathIdx, monster_->world());
  if (UnitMotion::isWalking(pos_, next, seconds)) turn(next - pos_);
  auto step = UnitMotion::alongPath(pos_, next, monster_->getPos(), seconds);
  pos_ = step.pos;
  node().setWorldPos(step.shown);
  return move.getPath().isArrived(pathIdx);
}

void Combatant::updateStopped() {
  if (vehicle_) {
    idleTime_ = monster_->isIdle({.includeMoving = true}) ? idleTime_ + frameTime.delta : 0;
    if (idleTime_ > nextIdleTime_) {
      vehicle_->PlayIdle();
      idleTime_ = 0;
      nextIdleTime_ = showRandom().Next(8.f, 15.f);
    }
  }
  pos_ = UnitMotion::settled(pos_, stopPos_, frameTime.delta);
  if (!node().worldPos().Equals(pos_)) node().setWorldPos(pos_);
}

void Combatant::turn(const Vector3& dir) {
  Vector3 flat{dir.x, 0, dir.z};
  if (flat.sqrMagnitude() == 0) return;
  // With a vehicle the rotation belongs on the vehicle, because seatRider() overwrites the rider's
  // own rotation from it in each frame.
  auto rot = UnitMotion::turned(vehicle_ ? vehicle_->getRotation() : character_->getRotation(), flat);
  if (vehicle_)
    vehicle_->setRotation(rot);
  else
    character_->setRotation(rot);
  if (sheep_) sheep_->setRotation(rot);
}

void Combatant::setAniMoving(bool moving) {
  if (vehicle_) vehicle_->setMoving(moving);
  if (character_) character_->setMoving(moving && !vehicle_);
  if (sheep_) sheep_->setMoving(moving);
}

// --- position and rotation

void Combatant::setPos(const Vector3& pos) {
  // stopPos_ must change too, or updateStopped() would draw the figure back to the old stopping
  // place.
  pos_ = stopPos_ = pos;
  node().setWorldPos(pos);
}

void Combatant::setRot(float angle) { lookPos(pos_ + MathHelper::RotateVector(Vector3::forward, angle)); }

void Combatant::lookPos(const Vector3& pos) {
  auto from = node().worldPos();
  if (character_ && (pos.x != from.x || pos.z != from.z)) character_->look(pos);
}

void Combatant::stop(const Vector3& pos) {
  // No jump here: updateStopped() closes the gap over the next frames.
  stopPos_ = pos;
  setAniMoving(moving());
}

void Combatant::warp(const Vector3& dest) {
  // The limit is a squared distance, so gaps up to about 0.03 are ignored.
  if ((node().worldPos() - dest).sqrMagnitude() > 0.001f) setPos(dest);
}

// --- forced movement

// Replaces any earlier forced movement, as the simulation does.
void Combatant::force(Routine motion) {
  if (isDead_) return;
  stop(forced_);
  forced_ = start(std::move(motion));
}

void Combatant::push(const Vector3& dest, float height, float duration, const Vector3& lookDir) {
  force(processPush(dest, height, duration, lookDir));
}
void Combatant::pull(const Vector3& dest, float duration, float height) { force(processPull(dest, duration, height)); }
void Combatant::dash(const Vector3& dest, float, float duration, const Vector3& lookDir, float speed) {
  force(processDash(dest, speed, lookDir, duration));
}

static bool isDirection(const Vector3& dir) { return dir.sqrMagnitude() > 0.1f; }

// The vectors are taken by value because the coroutine outlives the call, and references to the
// caller's arguments would dangle.
Routine Combatant::processPush(Vector3 dest, float height, float duration, Vector3 lookDir) {
  auto from = node().worldPos();
  float ground = monster_->world().fieldData()->getCenterPos().pos.y;
  // With a duration of 0 the loop is skipped, so nothing is divided by zero and the unit lands on
  // dest at once.
  for (float elapsed = 0; elapsed < duration; elapsed += frameTime.delta) {
    setPos(UnitMotion::pushed(from, dest, height, ground, elapsed / duration));
    if (isDirection(lookDir)) lookPos(pos_ + lookDir);
    co_await nextFrame();
  }
  setPos(dest);
}

Routine Combatant::processPull(Vector3 dest, float duration, float height) {
  auto from = node().worldPos();
  if (character_) character_->StopSequence({}, false, true);
  for (float elapsed = 0; elapsed < duration; elapsed += frameTime.delta) {
    setPos(UnitMotion::pulled(from, dest, height, StayOnGround::groundHeight, elapsed / duration));
    co_await nextFrame();
  }
  setPos(dest);
}

Routine Combatant::processDash(Vector3 dest, float speed, Vector3 lookDir, float duration) {
  for (float elapsed = 0; elapsed < duration; elapsed += frameTime.delta) {
    setPos(Vector3::MoveTowards(pos_, dest, speed * frameTime.delta));
    if (isDirection(lookDir)) lookPos(pos_ + lookDir);
    co_await nextFrame();
  }
  setPos(dest);
}

void Combatant::shake(float intensity, float decay) { start(updateShake(++shakeId_, intensity, decay)); }

Routine Combatant::updateShake(int id, float intensity, float decay) {
  co_await nextFrame();  // applies the offset after the unit's own movement
  // The decay is subtracted per frame, not per second: 0.5 with a decay of 0.25 gives two shaken
  // frames. A newer shake raises shakeId_, which ends this loop.
  for (; id == shakeId_ && intensity > 0; intensity -= decay) {
    node().setWorldPos(pos_ + randomInSphere() * intensity);
    co_await nextFrame();
  }
  node().setWorldPos(pos_);
}

}  // namespace Kelvo
