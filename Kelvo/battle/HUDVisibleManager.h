#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class HUDVisibleManager : public Module<HUDVisibleManager> {
 public:
  ENUM(HudObjectType, none, monster, pet);
  virtual void SetState(HudObjectType type) = 0;  // applies the options again
};

}  // namespace Kelvo
