/*
 * Appends surfaces to one list of corners and one of triangle indices.
 */
#include "engine/ui/Shape.h"

namespace engine {

void GraphicShape::add(std::span<const Corner> surface) {
  auto first = uint32_t(corners.size());
  corners.insert(corners.end(), surface.begin(), surface.end());
  // A fan around the first corner: four corners added after ten others give 10, 11, 12 and 10, 12,
  // 13. Fewer than three corners give no triangle.
  for (uint32_t i = 2; i < surface.size(); ++i) triangles.insert(triangles.end(), {first, first + i - 1, first + i});
}

void GraphicShape::add(const Box& place, const Box& part, const Colour& colour) {
  auto low = place.min(), high = place.max(), from = part.min(), to = part.max();
  add(std::array<Corner, 4>{{{low, from, colour},
                             {{low.x, high.y}, {from.x, to.y}, colour},
                             {high, to, colour},
                             {{high.x, low.y}, {to.x, from.y}, colour}}});
}

}  // namespace engine
