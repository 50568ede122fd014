#pragma once
#include "engine/assets/Texture.h"
#include "engine/platform/Files.h"
#include "engine/view/Screen.h"
#include "engine/view/Window.h"

namespace engine {

// For tests: what the screen shows when it has that size. Two frames pass, and the screen has its old size again.
inline Ref<Texture> picture(int width = 1280, int height = 720) {
  auto before = screen;
  Window window(Engine::get(), {.width = width, .height = height, .headless = true});
  for (int i = 0; i < 2; ++i) Engine::get().step(0.02f);
  auto shown = captureScreen();
  screen = before;
  return shown;
}

// The same into a PNG file, to look at a screen while it is made: shoot("/tmp/mail.png", 720, 1280);
inline void shoot(std::string_view file, int width = 1280, int height = 720) {
  files::write(file, picture(width, height)->toPng());
}

}  // namespace engine
