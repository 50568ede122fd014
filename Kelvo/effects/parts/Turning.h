#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

// Objects that turn to the camera, or by themselves.
namespace Kelvo {

// Turns one of its axes to the camera.
class Billboard : public Component {
 public:
  ENUM(Axis, X, XMinus, Y, YMinus, Z, ZMinus);
  Live<Camera> cam;  // none: the main one
  Axis axis = Axis::Z;
  Vector3 addrot;  // a turn that comes last, in degrees
  FIELDS(cam, axis, addrot)
  void onFrame() override;
};

class LookCamera : public Component {
 public:
  Live<Node> target;
  FIELDS(target)
  void onFrame() override;
};

// Keeps something between itself and the camera.
class BillBoardObject : public Component {
 public:
  Live<Node> linkObj;
  float moveOffset = 1;  // towards the camera
  FIELDS(linkObj, moveOffset)
  void onLateFrame() override;
};

// Turns about an axis, and lets a finger turn it once somebody calls updateMouse.
class AutoRotation : public Component {
 public:
  Vector3 RotaionAxis = Vector3::up;
  float rotationSpeed = 100;  // degrees in a second
  FIELDS(RotaionAxis, rotationSpeed)

  void processRotation(float moveValue);
  void updateMouse();
  void autoRotUpdate();
  void onFrame() override;

 private:
  bool rotationObject_ = false;  // by a finger
  float lastPos_ = 0, rotationAngle_ = 0;
};

// Rotation by a finger alone.
class AutoRotation_p : public AutoRotation {
 public:
  FIELDS(base<AutoRotation>(this))
  void onFrame() override;
};

// Shows one of its effects now and then, never the same twice in a row.
class FishEffectAniCtrl : public Component {
 public:
  List<Live<Node>> effectList = empty;
  bool playEffects = true;
  float randomMin = 1, randomMax = 3;  // seconds between two
  FIELDS(effectList, playEffects, randomMin, randomMax)
  void onBegin() override { wait(); }
  void onFrame() override;

 private:
  void wait();
  void showNext();
  void hide();
  int curObjectId_ = -1;
  Live<AnimationPlayer> curAnimation_;  // none while it waits
  float checkTime_ = 0;
};

}  // namespace Kelvo
