#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

// Size of the screen in pixels.
struct Screen {
  int width = 1280, height = 720;
  Vector2 size() const { return {float(width), float(height)}; }
};
inline Screen screen;

// Graphics quality, chosen by the player.
struct Quality {
  bool shadows = true;
  int antialiasing = 0;    // samples per pixel; 0 for none
  int shaderDetail = 400;  // below 300, light is computed for each vertex instead of each pixel
};
inline Quality quality;

}  // namespace engine
