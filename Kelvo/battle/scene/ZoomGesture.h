#pragma once
#include "engine/platform/Input.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Two fingers that close or spread, or the mouse that is dragged with Shift towards or away from the lower left corner.
class ZoomGesture {
 public:
  ENUM(Fingers, All, OnWorld);  // the latter leaves out those that went down on a stick, a button or a window
  explicit ZoomGesture(Fingers fingers = Fingers::All) : fingers_(fingers) {}

  // Once a frame. By how many pixels they have closed since the last one.
  float step();
  void end() { first_ = second_ = -1; }
  bool running() const { return first_ >= 0; }

 private:
  Fingers fingers_;
  int first_ = -1, second_ = -1;  // the fingers; no second one for the mouse
  float spread_ = 0;
  std::vector<int> busy_;  // fingers
};

}  // namespace Kelvo
