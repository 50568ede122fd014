#pragma once
#include "Kelvo/effects/PlaceKeeper.h"

namespace Kelvo {

// Holds things at a height above the ground, whatever their parents do.
class StayOnGround : public PlaceKeeper<StayOnGround, float> {
 public:
  static inline float groundHeight = 0;  // of the field
  static void put(Node& node, float height) {
    auto pos = node.worldPos();
    node.setWorldPos({pos.x, groundHeight + height, pos.z});
  }
};

}  // namespace Kelvo
