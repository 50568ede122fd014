#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class BatterySaver : public Module<BatterySaver> {
 public:
  virtual void resetBatterSaver() = 0;  // somebody is there
  virtual void EnterSaveMode() = 0;
  virtual void setOptionEnabled(int option) = 0;
};

}  // namespace Kelvo
