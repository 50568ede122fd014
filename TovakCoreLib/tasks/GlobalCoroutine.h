#pragma once
#include "TovakCoreLib/base/Enum.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/base/Text.h"
#include "TovakCoreLib/tasks/RoutineHost.h"

namespace TovakCoreLib {

// Curve by which progress over time becomes the value at hand. Random ones differ from frame to frame.
ENUM(InterpolationType, Linear, SmoothStep, SmootherStep, Sinerp, Coserp, Square, Quadratic, Cubic, CircularStart,
     CircularEnd, Random, RandomConstrained);

// A routine with somebody who watches it, halts it or waits for its end. It first runs one frame after its start, and
// goes on when nobody holds the handle.
class GlobalCoroutine : public Object {
 public:
  // Runs on the parent, and ends without a word when that is switched off or destroyed.
  static Ref<GlobalCoroutine> Get(RoutineHost& parent, Routine c, bool autoStart);
  // Runs whatever happens to screens and scenes.
  static Ref<GlobalCoroutine> Get(Routine c, bool autoStart);
  // The same, but while one of this id runs or is yet to start, gives that one. To override stops it and has it run
  // the new routine.
  static Ref<GlobalCoroutine> Get(Routine c, const Text& id, bool overrideIfExist, bool autoStart);

  // Calls back in each frame with the progress from 0 to 1. The last call has exactly 1, or 0 when inverted.
  static Routine Iterator(Callback<float> call, float totalTime,
                          InterpolationType interpolType = InterpolationType::Linear, bool inverted = false);

  // Does nothing while the host is switched off, or once the routine is over. A second start of a running one has it
  // run twice a frame.
  void Start();
  // The routine takes no further step. Finished comes when its last wait is over.
  void Stop();
  // Unwinds the routine at once, and Finished doesn't come.
  void Destroy();
  void Pause() { paused_ = true; }
  void Unpause() { paused_ = false; }

  bool Running() const { return run_ && run_->running; }
  bool Paused() const { return paused_; }

  Event<bool> Finished;  // whether it was stopped; the handlers go when the routine is over, however it ended

 private:
  template <class T, class... A>
  friend Ref<T> make(A&&...);
  // From a start to the stop or end.
  struct Run : Object {
    bool running = true;
    bool stopped = false;
    bool told = false;
  };

  GlobalCoroutine(RoutineHost& parent, Routine c) : parent_(&parent), routine_(std::move(c)) {}
  Routine step(Ref<Run> run);
  void endOf(Run& run);

  Ref<RoutineHost> parent_;
  Routine routine_;
  Ref<Run> run_;
  Handle stepping_;  // of the latest start
  bool paused_ = false;
};

}  // namespace TovakCoreLib
