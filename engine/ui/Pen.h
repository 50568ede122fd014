#pragma once
#include <array>
#include <span>

#include "engine/view/Box.h"
#include "engine/view/Colour.h"

namespace engine {

struct Glyph;
class Texture;

// Drawing interface of graphics. Places are seen from the pivot of their rectangle, in its units.
class Pen {
 public:
  struct Corner {
    Vector2 pos;
    Vector2 picture;  // the place in the texture, in shares of its size from the lower left corner
    Colour colour;
  };
  virtual ~Pen() = default;
  // A convex shape; without a texture it has its colours alone.
  virtual void shape(const Texture* texture, std::span<const Corner> corners) = 0;
  virtual void glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) = 0;

  void box(const Box& box, const Colour& colour, const Texture* texture = nullptr, const Box& part = {0, 0, 1, 1});
};

}  // namespace engine
