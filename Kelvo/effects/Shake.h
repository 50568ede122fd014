#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// By how much something that shakes is out of its place: up and down, forwards and back.
class Shake : public Component {
 public:
  static Vector3 ShakeProc(float intensity, float rate);  // fades over the last quarter of the rate
  // Of a shake that began at that game time; nothing before and after it.
  static Vector3 ShakeUpdate(double startTime, float intensity, float duration);

  Vector3 pos;                                      // who wants to shake follows it
  void play(float shakeIntensity, float duration);  // in place of the last one
  void stop() { RoutineHost::stop(run_); }          // it stays where it is; init() takes it back
  bool isPlaying() const { return run_ && !run_->done(); }
  void init() { pos = {}; }

 private:
  Routine run(float intensity, float duration);
  Handle run_;
};

}  // namespace Kelvo
