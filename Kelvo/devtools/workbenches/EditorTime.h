#pragma once
#include <utility>

#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

// Real time, for what goes on while the game is halted or slow.
class EditorTime {
 public:
  double lastTime = TovakCoreLib::frameTime.sinceStart;  // seconds
  void Reset() { lastTime = TovakCoreLib::frameTime.sinceStart; }
  float deltaTime() {  // since the last call
    double now = TovakCoreLib::frameTime.sinceStart;
    return float(now - std::exchange(lastTime, now));
  }
};

}  // namespace Kelvo
