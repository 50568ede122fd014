#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class LobbyNpc;

// Moves an NPC along points that are relative to its starting position.
class LobbyNpcMove : public Component {
 public:
  ENUM(MoveType, None, PingPong, Loop);  // once to the end; back and forth; in a circle

  std::function<void(LobbyNpc&)> onArrived;  // called at the end of the path, once per start

  void startMove(const Vector3& basePos, List<Vector3> points, float speed, MoveType type);
  void resumeMove();  // from the current position
  void stopMove();
  void setMoving(bool moving) { moving ? resumeMove() : stopMove(); }
  bool isMoving() const { return moving_; }
  bool isArrived() const { return isArrived_; }
  Vector3 getTargetPos();  // the current position while the NPC isn't moving
  Live<LobbyNpc> npc() const;

  void onFrame() override;

 private:
  bool moveToTargetPos(const Vector3& target);  // returns true on arrival
  void face(const Vector3& dir);
  void arrive();

  MoveType moveType_{};
  Vector3 basePos_;
  List<Vector3> points_ = empty;
  float speed_ = 0;    // units per second
  int targetIdx_ = 0;  // index of the next point; -1 is the starting position
  bool reverse_ = false, moving_ = false, isArrived_ = false;
};

}  // namespace Kelvo
