#pragma once
#include <optional>

#include "engine/assets/Texture.h"
#include "engine/platform/Files.h"
#include "engine/view/Screen.h"
#include "engine/view/Window.h"

namespace engine {

// For tests: returns an image of the screen at the given size. Runs two frames, then restores the screen size. To take
// many images, open a Window first; otherwise, each call opens its own.
inline Ref<Texture> screenshot(int width = 1280, int height = 720) {
  auto before = screen;
  std::optional<Window> window;
  if (!Engine::get().draw) window.emplace(Engine::get(), WindowOptions{.headless = true});
  screen = {width, height};
  for (int i = 0; i < 2; ++i) Engine::get().step(0.02f);
  auto shown = captureScreen();
  screen = before;
  return shown;
}

// Saves a screenshot as a PNG file, to check a screen during development: saveScreenshot("/tmp/mail.png", 720, 1280);
inline void saveScreenshot(std::string_view file, int width = 1280, int height = 720) {
  files::write(file, screenshot(width, height)->toPng());
}

}  // namespace engine
