#pragma once
#include "Kelvo/effects/PlaceKeeper.h"

namespace Kelvo {

// Holds the rotation of things in the world, whatever turns above them.
class LockRotate : public PlaceKeeper<LockRotate, Quaternion> {
 public:
  static void put(Node& node, const Quaternion& rot) { node.setWorldRot(rot); }
};

}  // namespace Kelvo
