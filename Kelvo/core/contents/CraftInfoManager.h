#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// What can be crafted from what.
class CraftInfoManager : public Module<CraftInfoManager> {
 public:
  virtual void onAvailableChanged() = 0;  // the character has learned recipes
};

}  // namespace Kelvo
