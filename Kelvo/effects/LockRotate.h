#pragma once
#include "Kelvo/effects/PlaceKeeper.h"

namespace Kelvo {

// Keeps the world rotation of nodes constant, even if their parents rotate.
class LockRotate : public PlaceKeeper<LockRotate, Quaternion> {
 public:
  static void put(Node& node, const Quaternion& rot) { node.setWorldRot(rot); }
};

}  // namespace Kelvo
