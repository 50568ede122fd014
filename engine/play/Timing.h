#pragma once
#include "TovakCoreLib/math/Vector3.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace engine {
using namespace TovakCoreLib;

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

// For show alone: the battle draws from generators of its own.
MersenneTwister& showRandom();
Vector3 randomInSphere();  // of radius 1

}  // namespace engine
