#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/assets/Texture.h"
#include "engine/view/Box.h"
#include "engine/view/Colour.h"

namespace engine {

// The triangles that a graphic is drawn with, seen from the pivot of its rectangle.
class GraphicShape {
 public:
  struct Corner {
    Vector2 pos;
    Vector2 uv;  // a place of the texture, from its lower left corner; beyond 0 to 1 it repeats
    Colour colour;
  };
  Ref<Texture> texture;  // none: the colours alone
  std::vector<Corner> corners;
  std::vector<uint32_t> triangles;  // three corners for each

  void add(std::span<const Corner> surface);  // its corners in order, without dents
  void add(const Box& place, const Box& part, const Colour& colour);
  void add(const Box& place, const Colour& colour) { add(place, {0, 0, 1, 1}, colour); }
};

}  // namespace engine
