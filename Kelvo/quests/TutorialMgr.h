#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class TutorialMgr : public Module<TutorialMgr> {
 public:
  virtual bool isShowTutorial() const = 0;
};

}  // namespace Kelvo
