#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Watches an effect that was begun by hand, and clears it away when its particles are gone.
class EffectAutoDestroy : public Object {
 public:
  struct How {
    bool battleResrcPool = true;  // back into the pool
    bool shouldDestroy = true;    // without the pool; else it is hidden
    bool useFadeOut = false;
    float fadeOutSeconds = 0.5f;
  };
  static Ref<EffectAutoDestroy> Init(Node& /*obj*/, const How& /*how*/) { return nullptr; }
  bool isAlive() const { return false; }
};

}  // namespace Kelvo
