#pragma once
#include "engine/view/Camera.h"
#include "Kelvo/devtools/workbenches/DesktopInput.h"

namespace Kelvo {

// Moves the camera around a target, automatically or with mouse and keyboard.
class CameraOrbit : public Component {
 public:
  Live<Camera> cam;  // on the same node
  Live<Node> target;
  Vector3 lookAtOffset;
  float autoRotationRate = 20;     // degrees per second
  float manualRotationRate = 200;  // degrees per unit of input
  float zoomRate = 10;             // distance per second and unit of input
  bool autoRotate = true;
  FIELDS(target, lookAtOffset, autoRotationRate, manualRotationRate, zoomRate, autoRotate)

  struct Place {
    Vector3 pos;
    Quaternion rot;
  };
  // Returns the camera's place after a frame of `seconds`. `moved` is the movement of the mouse in pixels.
  Place step(Place from, const Vector3& centre, const DesktopInput& input, const Vector2& moved, float seconds) const;
  static bool IsNonZero(float value);

  void onBegin() override;
  void onFrame() override;

 private:
  Vector2 lastMouse_;
};

}  // namespace Kelvo
