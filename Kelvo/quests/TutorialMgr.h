#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Those that others know.
ENUM(TutorialInfoType, None, Info_01_1 = 106);

class TutorialMgr : public Module<TutorialMgr> {
 public:
  virtual bool isShowTutorial() const = 0;
  virtual bool judgeTutorialPassed(TutorialInfoType /*type*/) const { return true; }
  virtual void registerLinkAction(TutorialInfoType /*type*/, int /*step*/, Callback<> /*action*/) {}
};

}  // namespace Kelvo
