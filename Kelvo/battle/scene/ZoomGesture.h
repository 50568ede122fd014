#pragma once
#include "engine/platform/Input.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Zoom by pinching, or by dragging the mouse with Shift held, towards or away from the lower left corner.
class ZoomGesture {
 public:
  ENUM(Fingers, All, OnWorld);  // OnWorld ignores touches that began on a joystick, a button or a window
  explicit ZoomGesture(Fingers fingers = Fingers::All) : fingers_(fingers) {}

  // Call once per frame. Returns by how many pixels the fingers have moved closer since the last call.
  float step();
  void end() { first_ = second_ = -1; }
  bool running() const { return first_ >= 0; }

 private:
  Fingers fingers_;
  int first_ = -1, second_ = -1;  // finger ids; second_ is -1 for the mouse
  float spread_ = 0;
  std::vector<int> busy_;  // ids of the fingers that OnWorld ignores
};

}  // namespace Kelvo
