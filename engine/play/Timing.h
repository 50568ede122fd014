#pragma once
#include <cmath>

#include "engine/Base.h"
#include "TovakCoreLib/math/Vector3.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace engine {

// Compares with a tolerance, since frame times don't add up exactly: half a second ends with the fifth frame of 0.1 s.
inline bool reached(double time, double end) { return time > end - 1e-5; }

// Frame in which something starts. Its time only advances from the next frame on.
class StartFrame {
 public:
  void set() { frame_ = frameTime.frame; }
  bool isNow() const { return frame_ == frameTime.frame; }

 private:
  int64_t frame_ = -1;
};

// Moves a value smoothly towards a target, without overshooting. The caller keeps `velocity` from frame to frame.
inline float smoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed = INFINITY,
                        float deltaTime = frameTime.delta) {
  Vector3 speed{velocity, 0, 0};
  auto next = Vector3::SmoothDamp({current, 0, 0}, {target, 0, 0}, speed, smoothTime, maxSpeed, deltaTime);
  velocity = speed.x;
  return next.x;
}

}  // namespace engine
