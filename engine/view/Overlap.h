#pragma once
#include <algorithm>

#include "engine/view/Box.h"

namespace engine {

// Returns the area that is in both boxes. Its width or height is 0 if there is none.
inline Box intersection(const Box& a, const Box& b) {
  Vector2 low(std::max(a.x, b.x), std::max(a.y, b.y));
  Vector2 high(std::min(a.max().x, b.max().x), std::min(a.max().y, b.max().y));
  return {low.x, low.y, std::max(high.x - low.x, 0.f), std::max(high.y - low.y, 0.f)};
}

// Returns whether the boxes have more than `tolerance` in common, both in width and in height.
inline bool overlap(const Box& a, const Box& b, float tolerance = 0) {
  auto both = intersection(a, b);
  return both.width > tolerance && both.height > tolerance;
}

}  // namespace engine
