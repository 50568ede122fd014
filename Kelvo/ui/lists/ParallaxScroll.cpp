/*
 * Passes the position of the list to its layers while the list has a velocity.
 */
#include "Kelvo/ui/lists/ParallaxScroll.h"

#include <algorithm>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ParallaxScrollElem, ParallaxScroll)

void ParallaxScrollElem::setRate(float rx, float ry) {
  // With min 0 and max 100, a rate of 0.25 gives 25, and 1.2 stays at 100.
  Vector2 rate{std::clamp(rx, 0.0f, 1.0f), std::clamp(ry, 0.0f, 1.0f)};
  Rect::of(node()).setAnchoredPos(min + (max - min) * rate);
}

void ParallaxScroll::onFrame() {
  if (!isMoving()) return;
  auto place = mainScroll->normalized();
  for (auto& elem : elems)
    if (elem) elem->setRate(place.x, place.y);
}

}  // namespace Kelvo
