#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/effects/PlaceKeeper.h"

namespace Kelvo {

// Keeps nodes at a height above the ground, even if their parents move.
class StayOnGround : public PlaceKeeper<StayOnGround, float> {
 public:
  static inline float& groundHeight = resetAtStart(0);  // in the current field
  static void put(Node& node, float height) {
    auto pos = node.worldPos();
    node.setWorldPos({pos.x, groundHeight + height, pos.z});
  }
};

}  // namespace Kelvo
