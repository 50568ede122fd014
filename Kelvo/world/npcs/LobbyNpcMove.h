#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class LobbyNpc;

// Walks an NPC along points that are seen from the place where he begins.
class LobbyNpcMove : public Component {
 public:
  ENUM(MoveType, None, PingPong, Loop);  // once to the end; there and back; round and round

  std::function<void(LobbyNpc&)> onArrived;  // at the end, once for each start

  void startMove(const Vector3& basePos, List<Vector3> points, float speed, MoveType type);
  void resumeMove();  // from where he stands
  void stopMove();
  void setMoving(bool moving) { moving ? resumeMove() : stopMove(); }
  bool isMoving() const { return moving_; }
  bool isArrived() const { return isArrived_; }
  Vector3 getTargetPos();  // where he is when he doesn't walk
  Live<LobbyNpc> npc() const;

  void onFrame() override;

 private:
  bool moveToTargetPos(const Vector3& target);  // true when he is there
  void face(const Vector3& dir);
  void arrive();

  MoveType moveType_{};
  Vector3 basePos_;
  List<Vector3> points_ = empty;
  float speed_ = 0;    // units in a second
  int targetIdx_ = 0;  // -1 is the place where he began
  bool reverse_ = false, moving_ = false, isArrived_ = false;
};

}  // namespace Kelvo
