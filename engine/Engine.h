#pragma once
#include <functional>
#include <vector>

#include "engine/Base.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// Runs the game one frame at a time, with or without a window. There is one at a time; it ends with all scenes.
class Engine {
 public:
  // Functions that bring everything static to its first state, in their order. A test that makes a new engine runs them
  // again.
  using StartUp = std::vector<void (*)()>;
  explicit Engine(const StartUp& startUp = {});
  ~Engine();
  Engine(const Engine&) = delete;
  Engine& operator=(const Engine&) = delete;
  static Engine& get();

  std::function<void()> draw;  // puts each frame on the screen, if there is one

  void step(float seconds);  // a frame, after so much real time
  void step();               // the same by the device's clock

  // The platform calls pause, and raises the other events.
  void pause(bool paused);  // the player leaves the application, or comes back; settings are stored
  Event<bool> onPause;
  Event<bool> onFocus;
  Event<> onLowMemory;
  Event<> onQuit;

 private:
  void frame(double elapsed, float delta);
  double lastStep_;
};

}  // namespace engine
