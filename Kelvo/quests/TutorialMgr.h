#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Its pages. Numbers are stored as bits of the character.
ENUM(TutorialInfoType, None, Info_01 = 10, Info_02, Info_03, Info_04, Info_05, Info_06, Info_07, Info_08, Info_09,
     Info_10, Info_11, Info_12, Info_13, Info_14, Info_15, Info_16, Info_17, Info_18, Info_19, Info_20, Info_21,
     Info_22, Info_23, Info_24, Info_25, Info_26, Info_27, Info_28, Info_29, Info_08_1 = 100, Info_20_1, Info_09_1,
     Info_09_2, Info_11_1, Info_09_3, Info_01_1, Info_01_2);

// Bits of their own, as they are stored.
ENUM(TutorialType, None, TutorialScene);

class TutorialMgr : public Module<TutorialMgr> {
 public:
  virtual bool isShowTutorial() const = 0;
  virtual bool judgeTutorialPassed(TutorialInfoType /*type*/) const { return true; }
  // Over that screen, unless it is passed; while another page shows, it waits.
  virtual void ShowTutorial(Live<Node> /*screen*/, TutorialInfoType /*type*/) {}
  virtual bool isCurTutorial(TutorialInfoType /*type*/) const { return false; }
  virtual void tutorialPassed(int /*bits*/) {}  // tells the server
  virtual void tutorialInfoPassed(TutorialInfoType /*type*/) {}
  virtual void changeParentObj(Live<Node> /*screen*/) {}
  // What happens once a page that comes later is due.
  virtual void setTriggerTutorial(TutorialInfoType /*type*/, Callback<> /*action*/) {}
  virtual void activateTriggerTutorial(TutorialInfoType /*type*/) {}
  virtual void closeTutorialWindow(int /*screenId*/) {}  // 0 for any screen
  virtual void QuestAutoStart() {}
  virtual void registerLinkAction(TutorialInfoType /*type*/, int /*step*/, Callback<> /*action*/) {}
};

}  // namespace Kelvo
