#pragma once
#include <optional>

#include "engine/assets/Texture.h"
#include "engine/platform/Files.h"
#include "engine/view/Screen.h"
#include "engine/view/Window.h"

namespace engine {

// For tests: what the screen shows when it has that size. Two frames pass, and the screen has its old size again. Who
// takes many pictures opens a Window before, which lasts.
inline Ref<Texture> picture(int width = 1280, int height = 720) {
  auto before = screen;
  std::optional<Window> window;
  if (!Engine::get().draw) window.emplace(Engine::get(), WindowOptions{.headless = true});
  screen = {width, height};
  for (int i = 0; i < 2; ++i) Engine::get().step(0.02f);
  auto shown = captureScreen();
  screen = before;
  return shown;
}

// Screenshot into a PNG file, to look at a screen while it is made: shoot("/tmp/mail.png", 720, 1280);
inline void shoot(std::string_view file, int width = 1280, int height = 720) {
  files::write(file, picture(width, height)->toPng());
}

}  // namespace engine
