/*
 * Moves a unit in a direction given by an index. start() stores the wanted index, onUpdate() takes
 * it over and advances through move(), and a negative index ends the action. Leaving the action
 * corrects a position that isn't movable and raises onMonsterStop.
 */
#include <algorithm>
#include <cmath>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

Vector3 MoveByPadAction::move(float moveDist, Vector3 pos, const Vector3& dir, const WorldGrid& world) {
  constexpr float maxStep = 0.5f;
  bool alongAxis = std::abs(dir.x) < 0.1f || std::abs(dir.z) < 0.1f;
  auto tryStep = [&](const Vector3& step) {
    if (!world.isMovable(pos + step)) return false;
    pos += step;
    return true;
  };
  float done = 0;
  do {
    float next = done + maxStep;
    // Short steps keep the unit from jumping over thin obstacles: a distance of 1.2 is checked as
    // 0.5, 0.5 and 0.2.
    Vector3 step = dir * (std::min(next, moveDist) - done);
    // Keeps the signs of x and z when turning aside swaps their sizes: (0.04, -0.5) becomes (0.5,
    // -0.04).
    float side = (step.x < 0) != (step.z < 0) ? -1.0f : 1.0f;
    // Moves straight ahead, or else slides along x or z, or else turns aside.
    if (!tryStep(step) && !tryStep({step.x, step.y, 0}) && !tryStep({0, step.y, step.z}) &&
        !(alongAxis && tryStep({side * step.z, step.y, side * step.x})))
      break;
    done = next;
  } while (done < moveDist);
  return pos;
}

void MoveByPadAction::start(int8_t diridx) {
  diridxDesired_ = diridx;
  doStart();
}

void MoveByPadAction::stop() {
  diridxDesired_ = diridxMoving_ = -1;
  doStop();
}

void MoveByPadAction::onLeave() { moveStop(); }

bool MoveByPadAction::onUpdate(float deltaTime) {
  diridxMoving_ = diridxDesired_;
  if (diridxDesired_ >= 0 && body_.canMove()) {
    auto dir = MathHelper::DirIdxToDir(diridxMoving_);
    auto pos = move(body_.getMoveSpeed() * deltaTime, body_.getPos(), dir, body_.world());
    body_.setDir(dir);
    body_.setPos(pos);
  }
  return diridxDesired_ >= 0;
}

void MoveByPadAction::doSync(ISynchronizer& s) { s.all("diridxDesired, diridxMoving", diridxDesired_, diridxMoving_); }

void MoveByPadAction::moveStop() {
  diridxMoving_ = -1;
  auto& world = body_.world();
  if (!world.isMovable(body_.getPos())) body_.setPos(world.getSlidedStop(body_.getPos()));
  world.events.onMonsterStop.raise(body_, body_.getPos());
}

}  // namespace KelvoBattleLib
