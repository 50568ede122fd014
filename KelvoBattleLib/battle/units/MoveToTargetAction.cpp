#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

void MoveToTargetAction::start(float dist, const SkillTarget& target, const NavPath* path) {
  target_ = target;
  moveToDist_ = std::max(dist, 0.0f);
  path_.SetFrom(path);
  pathIdx_ = 0;
  doStart();
  body_.events().onMonsterMoveStarted.raise(body_);
}

void MoveToTargetAction::stop() {
  target_ = SkillTarget();
  doStop();
}

float MoveToTargetAction::getRemainDist() const {
  return MathHelper::CalcDist2D(target_.getPos(body_.world()), body_.getPos());
}

void MoveToTargetAction::onLeave() { moveStop(); }

bool MoveToTargetAction::onUpdate(float deltaTime) {
  if (target_.IsNone()) return false;
  auto near = body_.isTargetInDist(body_.getPos(), target_, moveToDist_);
  if (near || path_.isArrived(pathIdx_)) {
    moveStop();
    return false;
  }
  auto from = body_.getPos();
  int next = pathIdx_;
  bool goesOn = body_.advanceMove(near.remainDist, deltaTime, path_, pathIdx_);

  // A path may touch the corner of an obstacle, which blocks the unit for good. A new path from there leads past it.
  // Turning round at a point of the path may also end where it began, but then the unit goes on by itself.
  constexpr float minProgress = 0.05f;  // share of the distance at full speed
  bool isBlocked = goesOn && pathIdx_ == next && body_.canMove() &&
                   Vector3::Distance(from, body_.getPos()) < minProgress * body_.getMoveSpeed() * deltaTime;
  if (isBlocked && path_.build(body_.world(), body_.getPos(), path_.target())) pathIdx_ = 0;
  return goesOn;
}

void MoveToTargetAction::doSync(ISynchronizer& s) {
  s.all("target, path, pathIdx, moveToDist", target_, path_, pathIdx_, moveToDist_);
}

// Runs once per path: a unit that arrives stops before the action ends.
void MoveToTargetAction::moveStop() {
  if (path_.isNull()) return;
  path_.clear();
  pathIdx_ = 0;
  auto reached = target_;  // a callback may already send the unit to another target
  auto& world = body_.world();
  if (!world.isMovable(body_.getPos())) body_.setPos(world.getSlidedStop(body_.getPos()));
  world.events.onMonsterStop.raise(body_, body_.getPos());
  if (reached.type == SkillTarget::Type::Npc) world.events.onArrivedToNpc.raise(body_, Text(reached.npcId));
}

}  // namespace KelvoBattleLib
