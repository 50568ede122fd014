#pragma once
#include <array>
#include <span>

#include "engine/view/Box.h"
#include "engine/view/Colour.h"

namespace engine {

struct Glyph;
class Texture;

// Interface that graphics draw with. Positions are relative to the pivot of the graphic's rectangle, in its units.
class Pen {
 public:
  struct Corner {
    Vector2 pos;
    Vector2 picture;  // texture coordinates: fractions of its size from the lower left corner
    Colour colour;
  };
  virtual ~Pen() = default;
  // Draws a convex polygon, with plain colours if `texture` is null.
  virtual void shape(const Texture* texture, std::span<const Corner> corners) = 0;
  virtual void glyph(const Glyph& glyph, const Vector2& base, float size, const Colour& colour) = 0;

  void box(const Box& box, const Colour& colour, const Texture* texture = nullptr, const Box& part = {0, 0, 1, 1});
};

}  // namespace engine
