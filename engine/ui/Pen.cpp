/*
 * Turns a box into a four-cornered shape, clockwise from the lower left, and pairs each corner
 * with the matching corner of `part` in the texture.
 */
#include "engine/ui/Pen.h"

namespace engine {

void Pen::box(const Box& box, const Colour& colour, const Texture* texture, const Box& part) {
  auto low = box.min(), high = box.max(), from = part.min(), to = part.max();
  shape(texture, std::array<Corner, 4>{{{low, from, colour},
                                        {{low.x, high.y}, {from.x, to.y}, colour},
                                        {high, to, colour},
                                        {{high.x, low.y}, {to.x, from.y}, colour}}});
}

}  // namespace engine
