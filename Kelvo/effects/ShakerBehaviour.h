#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shakes its node, by chance, along a wave, or along a curve.
class ShakerBehaviour : public Component {
 public:
  void Shake(bool /*useDelay*/) {}
  void Shake(float /*duration*/) {}
  void StopShaking() {}
};

}  // namespace Kelvo
