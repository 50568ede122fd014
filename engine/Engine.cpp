/*
 * Starts the game, advances it frame by frame and shuts it down. The constructor first resets the
 * global state left by an earlier engine, then registers classes and runs the startup functions,
 * which may rely on both. Both step() overloads end in frame(), which updates the shared frameTime
 * and then drives the world, routines, tweens and drawing in a fixed order.
 */
#include "engine/Engine.h"

#include <ctime>

#include "engine/Classes.h"
#include "engine/Log.h"
#include "engine/platform/Input.h"
#include "engine/platform/Threads.h"
#include "engine/play/Speaker.h"
#include "engine/play/Tween.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/World.h"
#include "engine/Settings.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Light.h"
#include "engine/view/Material.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/tasks/FrameTime.h"
#include "TovakCoreLib/tasks/RoutineHost.h"

namespace engine {

namespace {

Engine* current = nullptr;

double deviceSeconds() {
  timespec now;
  clock_gettime(CLOCK_BOOTTIME, &now);  // also counts while the device is asleep
  return double(now.tv_sec) + now.tv_nsec * 1e-9;
}

}  // namespace

Engine::Engine(const StartUp& startUp) : lastStep_(deviceSeconds()) {
  if (current) throw Error("An Engine already exists");
  current = this;
  resetStaticVariables();
  frameTime = {};
  input() = {};
  environment = {};
  quality = {};
  Material::globalValues().values = Material::defaultValues();
  notifyListenersOnThisThread();
  addEngineClasses();
  Logger::setConsole(console());
  for (auto* function : startUp) {
    try {
      function();
    } catch (...) {
      Logger::exception("In a startup function");
    }
  }
}

// Closing the world can still run game code that needs get() or changes settings, so the flush
// comes after it and `current` is cleared last.
Engine::~Engine() {
  World::get().end();
  killTweens();
  settings().flush();
  Logger::setConsole(nullptr);
  current = nullptr;
}

Engine& Engine::get() {
  if (!current) throwNull("Engine");
  return *current;
}

void Engine::pause(bool paused) {
  if (paused) input().releaseAll();
  speaker::pause(paused);
  onPause.raise(paused);
  settings().flush();  // the system may end a paused application without notice
}

void Engine::step(float seconds) { frame(seconds, seconds); }

void Engine::step() {
  constexpr double maxDelta = 1.0 / 3;  // after a long delay, the game continues where it was
  double now = deviceSeconds();
  double elapsed = now - std::exchange(lastStep_, now);
  frame(elapsed, float(std::min(elapsed, maxDelta)));
}

// `elapsed` is the real time and `delta` the capped one. After 2 seconds without a frame, step()
// passes 2 and 1/3: with a timeScale of 0.5, sinceStart grows by 2 and game by 1/6.
void Engine::frame(double elapsed, float delta) {
  auto& time = frameTime;
  ++time.frame;
  time.sinceStart += elapsed;
  time.unscaledDelta = delta;
  time.delta = delta * time.timeScale;
  // Moves a fifth of the way to the new value: from 0.1, a delta of 0.2 gives 0.12. The first
  // frame has no earlier value to start from.
  time.smoothDelta = time.frame == 1 ? time.delta : time.smoothDelta + (time.delta - time.smoothDelta) * 0.2f;
  time.game += time.delta;

  auto& world = World::get();
  world.inFrame = true;
  stepSound();
  runPosted();
  processInput();
  world.changeScenes();
  world.runFrames();
  stepRoutines();
  stepTweens();
  world.runLateFrames();
  feedSpeaker();
  layoutMarked();
  if (draw) draw();
  stepDrawnRoutines();
  world.endFrame();
  world.inFrame = false;
}

}  // namespace engine
