#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Components that rotate objects towards the camera, or automatically.
namespace Kelvo {

// Points one of its axes at the camera.
class Billboard : public Component {
 public:
  ENUM(Axis, X, XMinus, Y, YMinus, Z, ZMinus);
  Live<Camera> cam;  // defaults to the main camera
  Axis axis = Axis::Z;
  Vector3 addrot;  // additional rotation in degrees
  FIELDS(cam, axis, addrot)
  void onFrame() override;
};

class LookCamera : public Component {
 public:
  Live<Node> target;
  FIELDS(target)
  void onFrame() override;
};

// Keeps `linkObj` between itself and the camera.
class BillBoardObject : public Component {
 public:
  Live<Node> linkObj;
  float moveOffset = 1;  // distance towards the camera
  FIELDS(linkObj, moveOffset)
  void onLateFrame() override;
};

// Rotates around an axis. Call updateMouse() each frame to let the player rotate it, too.
class AutoRotation : public Component {
 public:
  Vector3 RotaionAxis = Vector3::up;
  float rotationSpeed = 100;  // degrees per second
  FIELDS(RotaionAxis, rotationSpeed)

  void processRotation(float moveValue);
  void updateMouse();
  void autoRotUpdate();
  void onFrame() override;

 private:
  bool rotationObject_ = false;  // by the player
  float lastPos_ = 0, rotationAngle_ = 0;
};

// Rotates automatically, and lets the player rotate it by dragging.
class AutoRotation_p : public AutoRotation {
 public:
  FIELDS(base<AutoRotation>(this))
  void onFrame() override;
};

// Plays a random one of its effects from time to time, but never the same one twice in a row.
class FishEffectAniCtrl : public Component {
 public:
  List<Live<Node>> effectList = empty;
  bool playEffects = true;
  float randomMin = 1, randomMax = 3;  // seconds between two effects
  FIELDS(effectList, playEffects, randomMin, randomMax)
  void onBegin() override { wait(); }
  void onFrame() override;

 private:
  void wait();
  void showNext();
  void hide();
  int curObjectId_ = -1;
  Live<AnimationPlayer> curAnimation_;  // null between two effects
  float checkTime_ = 0;
};

}  // namespace Kelvo
