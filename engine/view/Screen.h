#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

// The pixels that the game is drawn on.
struct Screen {
  int width = 1280, height = 720;
  Vector2 size() const { return {float(width), float(height)}; }
};
inline Screen screen;

}  // namespace engine
