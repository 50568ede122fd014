#pragma once
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>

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
  std::string title = "Game";  // of the window; set by the program

  // If an option is unknown or its value is invalid, throws an Error with a message for the user. `others` are options
  // that the caller reads itself.
  static WindowOptions read(int count, char** args, std::initializer_list<std::string_view> others = {});
};

// Thrown if a window can't be opened. Its message is for the user.
struct DisplayError : Error {
  using Error::Error;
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
