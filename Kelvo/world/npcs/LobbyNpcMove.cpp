/*
 * Walks an NPC along offsets from a base position, one step per frame. startMove() resets the
 * progress; onFrame() then takes the next point from getTargetPos() and advances the index on
 * reaching it. stopMove() keeps index and direction, so resumeMove() continues from there.
 */
#include "Kelvo/world/npcs/LobbyNpcMove.h"

#include "Kelvo/world/npcs/LobbyNpc.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

Live<LobbyNpc> LobbyNpcMove::npc() const { return node().get<LobbyNpc>(); }

void LobbyNpcMove::face(const Vector3& dir) {
  auto who = npc();
  if (auto model = who ? who->model() : nullptr) model->setMoving(dir);
}

void LobbyNpcMove::startMove(const Vector3& basePos, List<Vector3> points, float speed, MoveType type) {
  node().setWorldPos(basePos);
  basePos_ = basePos;
  points_ = std::move(points);
  speed_ = speed;
  moveType_ = type;
  targetIdx_ = 0;
  reverse_ = false;
  resumeMove();
}

void LobbyNpcMove::resumeMove() {
  moving_ = true;
  isArrived_ = false;
}

void LobbyNpcMove::stopMove() {
  moving_ = false;
  face({});
}

void LobbyNpcMove::arrive() {
  // The flag is set before the callback, which thus runs once until resumeMove() clears it.
  if (std::exchange(isArrived_, true)) return;
  auto who = npc();
  if (onArrived && who) onArrived(*who);
}

Vector3 LobbyNpcMove::getTargetPos() {
  if (!moving_) return node().worldPos();
  int count = points_.size();
  switch (moveType_) {
    case MoveType::None:
      if (targetIdx_ >= count) {
        arrive();
        return node().worldPos();
      }
      break;
    case MoveType::PingPong:
      if (targetIdx_ >= count) {
        reverse_ = true;
        // With 3 points, index 3 becomes 1, so the end isn't visited twice. A single point gives
        // -1, the start.
        targetIdx_ = count - 2;
      }
      if (targetIdx_ < 0) {
        reverse_ = false;
        targetIdx_ = -1;
      }
      break;
    case MoveType::Loop:
      if (targetIdx_ >= count) targetIdx_ = -1;
      break;
  }
  return targetIdx_ < 0 ? basePos_ : basePos_ + points_[targetIdx_];
}

bool LobbyNpcMove::moveToTargetPos(const Vector3& target) {
  auto pos = node().worldPos();
  face({target.x - pos.x, 0, target.z - pos.z});
  pos = Vector3::MoveTowards(pos, target, speed_ * frameTime.delta);
  node().setWorldPos(pos);
  return MathHelper::IsNear2d(pos, target, 0.01f);
}

void LobbyNpcMove::onFrame() {
  if (!moving_) return face({});
  auto target = getTargetPos();
  // After arrival the index stays at the number of points, so resuming reports arrival again.
  if (moveToTargetPos(target) && !isArrived_) targetIdx_ += reverse_ ? -1 : 1;
}

}  // namespace Kelvo
