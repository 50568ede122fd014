#pragma once
#include <string>
#include <vector>

#include "TovakCoreLib/tasks/Routine.h"

namespace TovakCoreLib {

// A routine that a host runs; done once it ended, threw or was stopped. Others may wait for it.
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

// Owner of routines, which end when it does.
class RoutineHost : public Object {
 public:
  ~RoutineHost() override { stopAll(); }

  // Runs the first step at once, the others in the frames to come. None, and a line in the log, while the host is
  // switched off.
  Handle start(Routine routine);
  // Unwinds the routine inside the call; one that stops itself runs on to its next wait.
  void stop(const Handle& routine);
  void stopAll();

  virtual bool runsRoutines() const = 0;
  virtual std::string hostName() const { return "its host"; }  // for the log

 private:
  std::vector<Handle> routines_;  // finished ones are swept out now and then
};

// Once a frame, after `frameTime` was set: runs the routines whose wait is over, in the order in which they started.
// Who waits for a routine that ends meanwhile goes on in the same call.
void stepRoutines();
// The same for those that wait until the frame is drawn.
void stepDrawnRoutines();

}  // namespace TovakCoreLib
