#pragma once
#include "engine/scene/Component.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Points at something that the player shall touch.
class UIGuide : public Component {
 public:
  virtual void Destroy() = 0;  // with its effect
};

}  // namespace Kelvo
