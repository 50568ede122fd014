#pragma once
#include <memory>
#include <string>

#include "engine/Engine.h"

namespace engine {

// Command line options of all programs with scenes:
//   --size 1280x720              size of the window or image
//   --headless                   runs without a window
//   --shot file.png --after 2    saves a screenshot after so many seconds, and exits
//   --times                      prints every second how long frames take
struct WindowOptions {
  int width = 1280, height = 720;
  bool headless = false, times = false;
  std::string shot;
  float after = 1;

  // Ignores other options. If a value is invalid, throws an Error with a message for the user.
  static WindowOptions read(int count, char** args);
};

// Shows the game, and passes touches and keys to it. Only one Window can exist at a time.
class Window {
 public:
  Window(Engine& engine, const WindowOptions& options);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  void run();  // returns when the player quits, or after saving the screenshot

 private:
  struct Parts;
  void processEvents();
  void draw();
  Engine& engine_;
  WindowOptions options_;
  bool paused_ = false;
  std::unique_ptr<Parts> parts_;
};

}  // namespace engine
