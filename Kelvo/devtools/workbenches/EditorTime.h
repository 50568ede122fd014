#pragma once
#include <utility>

#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

// Measures real time, which also passes while the game is paused or slowed down.
class EditorTime {
 public:
  double lastTime = TovakCoreLib::frameTime.sinceStart;  // seconds
  void Reset() { lastTime = TovakCoreLib::frameTime.sinceStart; }
  float deltaTime() {  // seconds since the last call
    double now = TovakCoreLib::frameTime.sinceStart;
    return float(now - std::exchange(lastTime, now));
  }
};

}  // namespace Kelvo
