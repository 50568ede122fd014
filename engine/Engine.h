#pragma once
#include <functional>
#include <vector>

#include "engine/Base.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// Runs the game frame by frame, with or without a window. Only one can exist; its destructor closes all scenes.
class Engine {
 public:
  // Functions that prepare the game, called in this order by each new engine. In tests, that happens repeatedly.
  using StartUp = std::vector<void (*)()>;
  explicit Engine(const StartUp& startUp = {});
  ~Engine();
  Engine(const Engine&) = delete;
  Engine& operator=(const Engine&) = delete;
  static Engine& get();

  std::function<void()> draw;  // draws each frame; empty if there is no window

  void step(float seconds);  // runs a frame after so many seconds of real time
  void step();               // same, with the time measured by the device's clock

  // The platform calls pause(), and raises the events other than onPause.
  void pause(bool paused);  // the player leaves the application or returns; also saves the settings
  Event<bool> onPause;
  Event<bool> onFocus;
  Event<> onLowMemory;
  Event<> onContextLost;  // meshes with isOnlyDrawn have to be created again
  Event<> onQuit;

 private:
  void frame(double elapsed, float delta);
  double lastStep_;
};

}  // namespace engine
