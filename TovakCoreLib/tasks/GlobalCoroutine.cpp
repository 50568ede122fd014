/*
 * Runs a routine inside a second one, step(), which is what the host drives. step() advances
 * routine_ and hands each of its waits on to the host, so a pause or stop takes effect between two
 * steps. Stop() just sets flags in the current Run, and step() reads them once its wait is over.
 * However step() is left, by its end, an exception or being unwound, cleanUp() follows.
 */
#include "TovakCoreLib/tasks/GlobalCoroutine.h"

#include <numbers>

#include "TovakCoreLib/base/Dict.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace TovakCoreLib {

namespace {

struct GlobalCoroutineManager : RoutineHost {
  bool runsRoutines() const override { return true; }
  static GlobalCoroutineManager& singleton() {
    // Never destroyed, since its routines may end after static objects.
    static auto& host = *new GlobalCoroutineManager;
    return host;
  }
};

// Square takes the root, so 0.25 gives 0.5, while Quadratic gives 0.0625. Random ignores a, and
// RandomConstrained never falls below it.
float interpolate(InterpolationType type, float a) {
  using namespace MathHelper;
  constexpr float pi = std::numbers::pi_v<float>;
  switch (type) {
    case InterpolationType::SmoothStep:
      return a * a * (3 - 2 * a);
    case InterpolationType::SmootherStep:
      return a * a * a * (10 + a * (6 * a - 15));
    case InterpolationType::Sinerp:
      return Sin(a * pi / 2);
    case InterpolationType::Coserp:
      return 1 - Cos(a * pi / 2);
    case InterpolationType::Square:
      return Sqrt(a);
    case InterpolationType::Quadratic:
      return a * a;
    case InterpolationType::Cubic:
      return a * a * a;
    case InterpolationType::CircularStart:
      return Sqrt(2 * a - a * a);
    case InterpolationType::CircularEnd:
      return 1 - Sqrt(1 - a * a);
    case InterpolationType::Random:
      return MersenneTwister::instance().NextFloat(true);
    case InterpolationType::RandomConstrained:
      return std::max(MersenneTwister::instance().NextFloat(true), a);
    default:
      return a;
  }
}

}  // namespace

Ref<GlobalCoroutine> GlobalCoroutine::Get(RoutineHost& parent, Routine c, bool autoStart) {
  auto task = make<GlobalCoroutine>(parent, std::move(c));
  if (autoStart) task->Start();
  return task;
}

Ref<GlobalCoroutine> GlobalCoroutine::Get(Routine c, bool autoStart) {
  return Get(GlobalCoroutineManager::singleton(), std::move(c), autoStart);
}

Ref<GlobalCoroutine> GlobalCoroutine::Get(Routine c, const Text& id, bool overrideIfExist, bool autoStart) {
  static auto& idStack = *new Dict<Text, Ref<GlobalCoroutine>>;
  auto task = idStack.get(id);
  bool over = task && task->run_ && !task->Running();
  if (!task || over) return idStack.set(id, Get(std::move(c), autoStart));
  if (overrideIfExist) {
    task->Stop();
    // Otherwise the old step() would still find its own Run here, and its cleanUp() would end the
    // new routine and remove the handlers.
    task->run_ = nullptr;
    task->routine_ = std::move(c);
  }
  if (autoStart && !task->Running()) task->Start();
  return task;
}

Routine GlobalCoroutine::Iterator(Callback<float> call, float totalTime, InterpolationType interpolType,
                                  bool inverted) {
  auto report = [&](float progress) { call(inverted ? 1 - progress : progress); };
  // Rounded to float, since the times of many short frames don't add up exactly.
  auto elapsed = [=, start = frameTime.game] {
    // A total time of 0 or less counts as elapsed at once, without a division, so only the final
    // value is reported.
    return totalTime > 0 ? float((frameTime.game - start) / totalTime) : 1;
  };
  for (float a = elapsed(); a < 1; a = elapsed()) {
    report(interpolate(interpolType, a));
    co_await nextFrame();
  }
  report(1);
}

void GlobalCoroutine::Start() {
  if (!parent_ || !parent_->runsRoutines()) return Stop();
  // A second start while running shares the Run, so that Finished is raised once for both.
  if (!Running()) run_ = make<Run>();
  stepping_ = parent_->start(step(run_));
}

void GlobalCoroutine::Stop() {
  if (!run_) return;
  run_->running = false;
  run_->stopped = true;
}

void GlobalCoroutine::Destroy() {
  Stop();
  if (!run_) return;
  // If the routine itself calls this and then returns, step() still runs on to its last line,
  // where this flag keeps Finished silent.
  run_->finishedRaised = true;
  if (parent_) parent_->stop(stepping_);
}

// Each start has its own Run, so that a stop takes effect even if another start follows immediately.
Routine GlobalCoroutine::step(Ref<Run> run) {
  struct End {
    ~End() { task.cleanUp(run); }
    GlobalCoroutine& task;
    Run& run;
  } end{*this, *run};

  // The host runs a routine up to its first wait as soon as it is started; this wait keeps
  // routine_ from running inside Start().
  co_await nextFrame();
  while (run->running) {
    if (paused_)
      co_await nextFrame();
    else if (routine_.step())
      co_await Wait(routine_.wait());
    else
      run->running = false;
  }
  if (!std::exchange(run->finishedRaised, true)) Finished.raise(run->stopped);
}

// Releases everything that may keep the owner of this object in memory.
void GlobalCoroutine::cleanUp(Run& run) {
  run.running = false;
  run.finishedRaised = true;
  // A newer start or an override by id has replaced the Run, and still needs the routine, the
  // handlers and the parent.
  if (run_ != &run) return;
  routine_.end();
  Finished.clear();
  parent_ = nullptr;
}

}  // namespace TovakCoreLib
