#pragma once
#include <algorithm>
#include <cstdint>

#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

// Detects that a transfer has received nothing new for too long. It uses real time, since downloads continue while the
// game is paused.
class StallWatch {
 public:
  explicit StallWatch(double timeout) : timeout_(timeout) {}
  bool checkDelay(int64_t bytes) {
    double now = TovakCoreLib::frameTime.sinceStart;
    if (since_ < 0 || bytes > bytes_) since_ = now;
    bytes_ = std::max(bytes, bytes_);
    return now > since_ + timeout_;
  }

 private:
  double timeout_;  // seconds
  double since_ = -1;
  int64_t bytes_ = 0;
};

}  // namespace Kelvo
