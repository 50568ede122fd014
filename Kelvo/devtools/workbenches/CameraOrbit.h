#pragma once
#include "engine/view/Camera.h"
#include "Kelvo/devtools/workbenches/DesktopInput.h"

namespace Kelvo {

// Circles something, by itself or by mouse and keys.
class CameraOrbit : public Component {
 public:
  Live<Camera> cam;  // on the same node
  Live<Node> target;
  Vector3 lookAtOffset;
  float autoRotationRate = 20;     // degrees in a second
  float manualRotationRate = 200;  // degrees for a unit of input
  float zoomRate = 10;             // in a second, for a unit of input
  bool autoRotate = true;
  FIELDS(target, lookAtOffset, autoRotationRate, manualRotationRate, zoomRate, autoRotate)

  struct Place {
    Vector3 pos;
    Quaternion rot;
  };
  // Where the camera is after a frame of that length. `moved` is the mouse's way in pixels.
  Place step(Place from, const Vector3& centre, const DesktopInput& input, const Vector2& moved, float seconds) const;
  static bool IsNonZero(float value);

  void onBegin() override;
  void onFrame() override;

 private:
  Vector2 lastMouse_;
};

}  // namespace Kelvo
