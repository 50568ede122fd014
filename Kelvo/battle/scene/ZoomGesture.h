#pragma once
#include "engine/platform/Input.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Two fingers that close or spread, or the mouse that is dragged with Shift towards or away from the lower left corner.
class ZoomGesture {
 public:
  // Once a frame. By how many pixels they have closed since the last one.
  float step();
  void end() { *this = {}; }
  bool running() const { return first_ >= 0; }

 private:
  int first_ = -1, second_ = -1;  // the fingers; no second one for the mouse
  float spread_ = 0;
};

}  // namespace Kelvo
