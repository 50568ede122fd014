#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace engine {

// Frame times don't add up exactly: what lasts half a second ends with the fifth frame of a tenth.
inline bool reached(double time, double end) { return time > end - 1e-5; }

// What starts within a frame counts its time from the next one on.
class StartFrame {
 public:
  void set() { frame_ = frameTime.frame; }
  bool isNow() const { return frame_ == frameTime.frame; }

 private:
  int64_t frame_ = -1;
};

}  // namespace engine
