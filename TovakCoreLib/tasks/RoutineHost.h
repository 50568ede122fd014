#pragma once
#include <string>
#include <vector>

#include "TovakCoreLib/tasks/Routine.h"

namespace TovakCoreLib {

// A routine that is run by a host. It is done when it has ended, thrown an exception or been stopped. Other routines
// can wait for it.
class RunningRoutine : public AsyncOp {
 public:
  explicit RunningRoutine(Routine routine) : routine_(std::move(routine)) {}
  bool done() const override { return done_; }

 private:
  friend class RoutineHost;
  friend class RoutineSteps;
  Routine routine_;
  bool done_ = false;
};
using Handle = Ref<RunningRoutine>;

// Runs routines, and owns them: they end when the host is destroyed.
class RoutineHost : public Object {
 public:
  ~RoutineHost() override { stopAll(); }

  // Runs the first step immediately, and the others in later frames. If the host is inactive, logs a warning and
  // returns null.
  Handle start(Routine routine);
  // Unwinds the routine before it returns. A routine that stops itself continues until its next wait.
  void stop(const Handle& routine);
  void stopAll();

  virtual bool runsRoutines() const = 0;
  virtual std::string hostName() const { return "its host"; }  // for the log

 private:
  std::vector<Handle> routines_;  // finished ones are removed from time to time
};

// Call this once per frame, after `frameTime` was set. Continues all routines whose wait is over, in the order in which
// they were started. If one of them ends, routines that wait for it continue in the same call.
void stepRoutines();
// The same for routines that wait until the frame is drawn.
void stepDrawnRoutines();

}  // namespace TovakCoreLib
