/*
 * Interface through which other code reaches the battle's camera and switches its render target,
 * by one shared reference.
 */
#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Camera;
}

namespace Kelvo {

class BattleCamera : public Component {
 public:
  static inline Live<BattleCamera> instance;  // none outside a battle
  virtual Live<Camera> cam() const = 0;
  virtual void setEnabledRenderTarget(bool on) = 0;
};

}  // namespace Kelvo
