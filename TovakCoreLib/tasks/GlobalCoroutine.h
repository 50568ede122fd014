#pragma once
#include "TovakCoreLib/base/Enum.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/base/Text.h"
#include "TovakCoreLib/tasks/RoutineHost.h"

namespace TovakCoreLib {

// The curve that converts elapsed time to progress. The random ones have a new value in each frame.
ENUM(InterpolationType, Linear, SmoothStep, SmootherStep, Sinerp, Coserp, Square, Quadratic, Cubic, CircularStart,
     CircularEnd, Random, RandomConstrained);

// A routine that can be observed, paused and stopped. It first runs in the frame after its start, and continues even if
// nothing refers to this object.
class GlobalCoroutine : public Object {
 public:
  // Runs on the parent. If the parent is deactivated or destroyed, the routine ends without raising Finished.
  static Ref<GlobalCoroutine> Get(RoutineHost& parent, Routine c, bool autoStart);
  // Runs independently of screens and scenes.
  static Ref<GlobalCoroutine> Get(Routine c, bool autoStart);
  // The same, but if there is one with this id that is running or not yet started, returns that one. With
  // overrideIfExist, it is stopped, and runs the new routine instead.
  static Ref<GlobalCoroutine> Get(Routine c, const Text& id, bool overrideIfExist, bool autoStart);

  // Calls `call` in each frame with the progress from 0 to 1. The last value is exactly 1, or 0 if inverted.
  static Routine Iterator(Callback<float> call, float totalTime,
                          InterpolationType interpolType = InterpolationType::Linear, bool inverted = false);

  // Does nothing if the host is inactive, or if the routine has ended. If it is started again while running, it runs
  // twice per frame.
  void Start();
  // The routine takes no further step. Finished is raised when its current wait is over.
  void Stop();
  // Unwinds the routine immediately, without raising Finished.
  void Destroy();
  void Pause() { paused_ = true; }
  void Unpause() { paused_ = false; }

  bool Running() const { return run_ && run_->running; }
  bool Paused() const { return paused_; }

  Event<bool> Finished;  // the argument is true after Stop(); the handlers are removed whenever the routine has ended

 private:
  template <class T, class... A>
  friend Ref<T> make(A&&...);
  // The time between a start and the stop or end.
  struct Run : Object {
    bool running = true;
    bool stopped = false;
    bool finishedRaised = false;
  };

  GlobalCoroutine(RoutineHost& parent, Routine c) : parent_(&parent), routine_(std::move(c)) {}
  Routine step(Ref<Run> run);
  void cleanUp(Run& run);

  Ref<RoutineHost> parent_;
  Routine routine_;
  Ref<Run> run_;
  Handle stepping_;  // handle of the latest start
  bool paused_ = false;
};

}  // namespace TovakCoreLib
