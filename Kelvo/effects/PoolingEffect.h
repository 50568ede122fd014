#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// An effect that begins anew whenever the pool hands it out, and returns there by itself.
class PoolingEffect : public Component {
 public:
  virtual void startEffect() = 0;
};

}  // namespace Kelvo
