#pragma once
#include <memory>
#include <string>

#include "engine/Engine.h"

namespace engine {

// Command line of all programs with scenes:
//   --size 1280x720              of the window, or of the picture
//   --headless                   without a window
//   --shot file.png --after 2    writes a picture after so many seconds, and ends
//   --times                      tells every second how long the frames take
struct WindowOptions {
  int width = 1280, height = 720;
  bool headless = false, times = false;
  std::string shot;
  float after = 1;

  // Leaves alone what isn't among them; throws what to tell the user.
  static WindowOptions read(int count, char** args);
};

// Shows the game and gives it fingers and keys. There is one at a time.
class Window {
 public:
  Window(Engine& engine, const WindowOptions& options);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  void run();  // until the player quits, or the picture is written

 private:
  struct Parts;
  void takeEvents();
  void draw();
  Engine& engine_;
  WindowOptions options_;
  bool paused_ = false;
  std::unique_ptr<Parts> parts_;
};

}  // namespace engine
