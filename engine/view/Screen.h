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

// Quality of drawing, which the player chooses.
struct Quality {
  bool shadows = true;
  int smoothEdges = 0;     // samples for each pixel; 0 for plain edges
  int shaderDetail = 400;  // shaders leave out what is marked with more
};
inline Quality quality;

}  // namespace engine
