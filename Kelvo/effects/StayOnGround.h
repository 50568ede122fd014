#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Holds things at a height above the ground, whatever their parents do.
class StayOnGround {
 public:
  static inline float groundHeight = 0;  // of the field
  static void add(Node& kept, Live<Node> parent, float height);
};

}  // namespace Kelvo
