/*
 * Controls how a unit walks, warps, retreats, rides and operates, and measures distances to
 * targets. Most of the control methods start and stop action objects of the unit, while canMove
 * and isIdle read the state of these actions to tell what is possible now. Stopping an action can
 * raise events whose listeners call the unit again, so the order of the stops matters.
 */
#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

// --- conditions

bool Monster::canMove() const {
  // An operation, a warp or a single state that stops movement is enough to hold the unit. A
  // running skill isn't tested here.
  return moveDelay_ <= 0 && abilities_->data().moveSpeed2 > 0 && !operateAction_.isActive() &&
         !warpAction_.isActive() && !states.getAllState().any([](auto& state) { return state->stopMove(); });
}

bool Monster::isIdle(Idle idle) const {
  if (IsDead() || reviveAction_.isActive() || retreatAction_.isActive() || warpAction_.isActive() ||
      skillAction_.isActive())
    return false;
  // Walking counts only if the caller asks for it, while an operation always counts.
  if (idle.includeMoving && (moveByPadAction_.isActive() || moveToTargetAction_.isActive())) return false;
  return !operateAction_.isActive();
}

// --- walking

void Monster::setMoveDir(int8_t diridx) {
  // Stores the wish, with -1 for none. getMoveDir returns the direction of the running pad action,
  // which can still differ from it.
  dirIdxDesired_ = diridx;
  if (brain_) brain_->stopPartyFollow();
}

int8_t Monster::getMoveDir() const { return moveByPadAction_.isActive() ? moveByPadAction_.getMoveDir() : int8_t(-1); }

void Monster::selectMoveToTarget(const SkillTarget& target, float moveToDist, const NavPath* path) {
  moveToTargetAction_.start(moveToDist, target, path);
}

// Raises onMonsterStop even if the unit stood still. The event reports the requested place, even
// if the stopping actions moved the unit elsewhere.
void Monster::stopMove(const Vector3& pos) {
  const Vector3 place = pos;  // "pos" is often a reference to the unit's own position, which the actions may change
  setPos(place);
  setMoveDir(-1);
  moveToTargetAction_.stop();
  moveByPadAction_.stop();
  events().onMonsterStop.raise(*this, place);
}

void Monster::stopAll() {
  skillAction_.stop();
  skillMgr.StopAll();
  stopMove(getPos());
  operateAction_.stop();
  skillAction_.stop();  // a callback may have started another skill
  moveByPadAction_.stop();
  retreatAction_.stop();
  warpAction_.stop();
  if (brain_) brain_->stopPartyFollow();
  // Cleared last, so commands that callbacks added during the stops are dropped too.
  cmds_.clear();
}

// Walks one frame along the path. Returns true while there is some way left, also if the unit
// can't move at the moment.
bool Monster::advanceMove(float maxDist, float deltaTime, const NavPath& path, int& pathIdx) {
  if (path.isArrived(pathIdx)) return false;
  if (!canMove() || moveSpd_ <= 0) return true;  // waits until it can move again
  auto from = getPos();
  // The extra 0.1 allows a step even if maxDist is 0. With speed 3, a frame of 0.1 and maxDist 5,
  // the step is 0.3.
  auto to = path.move(std::min(moveSpd_ * deltaTime, maxDist + 0.1f), from, pathIdx, world());
  setDir(to - from);
  setPos(to);
  return !path.isArrived(pathIdx);
}

void Monster::retreat(const Vector3& pos) {
  operateAction_.stop();
  skillAction_.stop();
  moveByPadAction_.stop();
  retreatAction_.start(pos);
}

void Monster::warpTo(const WarpInfo& warp) {
  auto clipped = warp;
  world().clipPosInWorld(clipped.warpPos);
  if (warp.duration > 0) {
    // Clipping moves a position to the centre of its cell, so it is only used for positions outside the world.
    bool isInside = world().isValidPosInWorld(warp.warpPos);
    warpAction_.start(warp.duration, (isInside ? warp : clipped).warpPos, warp.speed);
    skillAction_.stop();
    moveByPadAction_.stop();
    operateAction_.stop();
  }
  auto way = warp.warpPos - getPos();
  setDir(warp.type == MonsterWarpType::Push ? -way : way);  // a pushed unit faces backwards
  // Comes before an instant warp sets the position, so listeners still see the unit at its old
  // place.
  events().onMonsterWarp(*this, clipped);
  if (warp.duration <= 0) setPos(clipped.warpPos);
}

void Monster::setPartyFollow(Monster* target) {
  if (!brain_) return;
  // stopAll also ends party following, so it has to run before the new target is set.
  if (target) stopAll();
  brain_->setPartyFollow(target);
}

// --- operations and vehicles

void Monster::operate(OperateType type, uint64_t target, float duration, int questId, int taskIdx) {
  operateAction_.stop();  // reports the end of an earlier operation
  operateAction_.start(type, target, duration, questId, taskIdx);
}
bool Monster::IsOperating(OperateType type) const {
  return operateAction_.isActive() && operateAction_.GetOperationType() == type;
}
float Monster::getOperateActionRate() const {
  return operateAction_.isActive() ? operateAction_.GetCompletionRate() : 0;
}

void Monster::rideOn(const Text& vehicleType) {
  // Nothing happens if the unit already rides this type, or if it has no vehicle and the type is
  // absent.
  if (vehicle_ ? vehicle_->id == vehicleType : vehicleType.isAbsent()) return;
  vehicle_ = vehicleType.isEmpty() ? nullptr : Data::table<VehicleTable>()->Get(vehicleType);
  refreshParameter();
  events().onMonsterRide.raise(*this, vehicleType);
}

// --- distances and positions

Monster::InDist Monster::isTargetPosInDist(const Vector3& from, const Vector3& target, float maxDist) {
  float dist = MathHelper::CalcDist2D(from, target);
  if (maxDist == 0) maxDist = 0.01f;
  // The limit itself is outside: distance 3 with limit 3 isn't in, although 0 remains. Height
  // doesn't count.
  if (maxDist < 0 || dist < maxDist) return {.isIn = true};
  return {.remainDist = dist - maxDist};
}

Monster::InDist Monster::isTargetInDist(const Vector3& from, const Monster* target, float maxDist) {
  // The negative limit is tested before the radius is added, as -1 and a radius of 2 would make a
  // limit of 1. Missing and dead targets count as reached.
  if (!target || target->IsDead() || maxDist < 0) return {.isIn = true};
  return isTargetPosInDist(from, target->getPos(), maxDist + target->getRadius());
}

Monster::InDist Monster::isTargetInDist(const Vector3& from, const SkillTarget& target, float maxDist) const {
  if (target.hasMonster()) return isTargetInDist(from, target.getMonster(world()), maxDist);
  return isTargetPosInDist(from, target.getPos(world()), maxDist);
}

bool Monster::canLaunchSkillToTargetInCurPos(const Skill& skill, const Monster* target) const {
  return isTargetInDist(getPos(), target, skill.getData().maxDist).isIn;
}

Vector3 Monster::getTargetPosTo(Vector3 dir, int len) const {
  constexpr int tries = 6;
  dir.Normalize();
  Vector3 pos;
  // Tries the wanted direction first and then turns by 50 degrees each time, up to 250.
  for (int i = 0; i < tries; ++i, dir = MathHelper::RotateVector(dir, 50)) {
    pos = world().alignToGridPos(getPos() + dir * float(len));
    if (world().isValidPosInWorld(pos)) return pos;
  }
  world().clipPosInWorld(pos);
  return world().alignToGridPos(pos);
}

void Monster::addCmd(Ref<Cmd> cmd) { cmds_.add(std::move(cmd)); }

}  // namespace KelvoBattleLib
