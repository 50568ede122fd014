#include "TovakCoreLib/tasks/RoutineHost.h"

#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace TovakCoreLib {

// The waits of all running routines. The values that decide most of them are stored contiguously.
class RoutineSteps {
 public:
  void start(const Handle& run) {
    if (resume(*run)) waiting_.push_back(waitOf(run));
  }

  void step(bool drawn) {
    // Routines that are started from here on, and new waits of continued ones, are checked the next time.
    auto isOver = [drawn](const Waiting& w) { return drawn ? w.kind == Wait::Drawn : over(w); };
    bool sweep = std::exchange(stopped_, false);
    ended_ = false;
    for (size_t i = 0, count = waiting_.size(); i < count; ++i) {
      if (sweep && waiting_[i].run->done()) waiting_[i].run = nullptr;
      resumeIf(i, isOver);
    }
    while (std::exchange(ended_, false))
      for (size_t i = 0; i < waiting_.size(); ++i)
        resumeIf(i, [](const Waiting& w) { return w.kind == Wait::Operation && over(w); });
    std::erase_if(waiting_, [](const Waiting& w) { return !w.run; });
  }

  void markStopped() { stopped_ = ended_ = true; }

 private:
  struct Waiting {
    Handle run;
    Wait::Kind kind;
    int64_t since;  // the frame in which the wait began
    double due;
  };

  static Waiting waitOf(const Handle& run) {
    auto& wait = run->routine_.wait();
    double now = wait.kind == Wait::RealSeconds ? frameTime.sinceStart : frameTime.game;
    return {run, wait.kind, frameTime.frame, now + wait.seconds};
  }

  static bool over(const Waiting& w) {
    constexpr double rounding = 1e-4;  // tolerance for the sum of many short frames
    switch (w.kind) {
      case Wait::Frame:
        return frameTime.frame != w.since;
      case Wait::Seconds:
        return frameTime.frame != w.since && frameTime.game + rounding >= w.due;
      case Wait::RealSeconds:
        return frameTime.frame != w.since && frameTime.sinceStart + rounding >= w.due;
      case Wait::Drawn:
        return false;
      case Wait::Condition:
      case Wait::Operation: {
        if (w.run->done()) return true;
        // A copy, since done() may end the routine that waits for it.
        auto operation = w.run->routine_.wait().operation;
        return operation->done();
      }
    }
    return true;
  }

  template <class F>
  void resumeIf(size_t i, F isOver) {
    if (!waiting_[i].run) return;
    Handle run;
    try {
      if (!isOver(waiting_[i])) return;
      run = waiting_[i].run;
    } catch (...) {  // the condition has thrown an exception
      Logger::exception("Exception in the condition of a routine");
      run = waiting_[i].run;
      run->routine_.endInnermost();
    }
    if (resume(*run))
      waiting_[i] = waitOf(run);
    else
      waiting_[i].run = nullptr;
  }

  bool resume(RunningRoutine& run) {
    if (run.done_) return false;
    try {
      if (run.routine_.step()) return true;
    } catch (...) {
      Logger::exception("Exception in a routine");
    }
    finish(run);
    return false;
  }

  void finish(RunningRoutine& run) {
    run.done_ = ended_ = true;
    run.routine_.end();
  }

  std::vector<Waiting> waiting_;
  bool stopped_ = false;  // some waiting routines are done
  bool ended_ = false;    // a routine has ended during this step, and others may wait for it
};

namespace {
RoutineSteps& steps() {
  static auto& steps = *new RoutineSteps;  // never destroyed, since hosts may outlive static objects
  return steps;
}
}  // namespace

void stepRoutines() { steps().step(false); }
void stepDrawnRoutines() { steps().step(true); }

Handle RoutineHost::start(Routine routine) {
  if (!runsRoutines()) {
    Logger::warning("Routine not started: " + hostName() + " is inactive");
    return nullptr;
  }
  auto run = make<RunningRoutine>(std::move(routine));
  if (routines_.size() == routines_.capacity()) {
    std::erase_if(routines_, [](const Handle& r) { return r->done(); });
    routines_.reserve(routines_.size() * 2 + 1);
  }
  routines_.push_back(run);
  steps().start(run);
  return run;
}

void RoutineHost::stop(const Handle& routine) {
  if (!routine || routine->done_) return;
  Handle run = routine;  // the parameter may be a part of what is unwound
  run->done_ = true;
  steps().markStopped();
  run->routine_.end();
}

void RoutineHost::stopAll() {
  auto all = std::exchange(routines_, {});  // unwinding may destroy this host
  for (auto& routine : all) stop(routine);
}

}  // namespace TovakCoreLib
