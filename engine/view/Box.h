#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

// An axis-aligned rectangle. x and y are its lower left corner, and y points up.
struct Box {
  float x = 0, y = 0, width = 0, height = 0;
  FIELDS(x, y, width, height)

  Vector2 min() const { return {x, y}; }
  Vector2 max() const { return {x + width, y + height}; }
  Vector2 centre() const { return {x + width / 2, y + height / 2}; }
  Vector2 size() const { return {width, height}; }
  // Excludes the right and upper edges, so that no point is in two adjacent boxes.
  bool contains(const Vector2& p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
  friend bool operator==(const Box&, const Box&) = default;
};

}  // namespace engine
