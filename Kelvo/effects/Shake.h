#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Computes the offset of a shaking object, along the y and z axes.
class Shake : public Component {
 public:
  static Vector3 ShakeProc(float intensity, float rate);  // fades out while `rate` rises from 0.75 to 1
  // Returns the offset of a shake that began at `startTime` in game time; zero before and after it. The shake gains
  // strength during its first quarter.
  static Vector3 ShakeUpdate(double startTime, float intensity, float duration);

  Vector3 pos;                                      // the current offset, to be added to a position
  void play(float shakeIntensity, float duration);  // replaces the current shake
  void stop() { RoutineHost::stop(run_); }          // keeps the current offset until init() is called
  bool isPlaying() const { return run_ && !run_->done(); }
  void init() { pos = {}; }

 private:
  Routine run(float intensity, float duration);
  Handle run_;
};

}  // namespace Kelvo
