#pragma once
#include <deque>
#include <map>
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class TutorialMainWindow;

// Pages of the tutorial. The values determine the bits in which the character stores them.
ENUM(TutorialInfoType, None, Info_01 = 10, Info_02, Info_03, Info_04, Info_05, Info_06, Info_07, Info_08, Info_09,
     Info_10, Info_11, Info_12, Info_13, Info_14, Info_15, Info_16, Info_17, Info_18, Info_19, Info_20, Info_21,
     Info_22, Info_23, Info_24, Info_25, Info_26, Info_27, Info_28, Info_29, Info_08_1 = 100, Info_20_1, Info_09_1,
     Info_09_2, Info_11_1, Info_09_3, Info_01_1, Info_01_2);

// Tutorials with fixed bits, which are stored as they are.
ENUM(TutorialType, None, TutorialScene);

// Explains a screen when a character opens it for the first time. The server stores which pages were completed.
//
// A page may ask the player to click controls of the screen. The screen registers an action for each step, immediately
// after showing the page:
//   tutorials->ShowTutorial(node(), TutorialInfoType::Info_11_1);
//   tutorials->registerLinkAction(TutorialInfoType::Info_11_1, 1, [self = Live(*this)] { ... });
// Its `plain` marks the control to click: TutorialInfoMagnet::add(button, TutorialInfoType::Info_11_1, 1);
class TutorialMgr : public Module<TutorialMgr> {
 public:
  bool DevMode = false;              // all pages count as not completed
  Callback<> linkAction_QuestStart;  // acts like a click on the main quest next to the battle; empty if there is none
  Callback<> linkAction_Tuto01End;   // called after the last page for the first field

  bool isShowTutorial() const;
  bool isCurTutorial(TutorialInfoType type) const;
  bool judgeTutorialPassed(TutorialInfoType type) const;
  // Returns whether the screen that the page explains is visible. Always true for pages about the first field, since
  // the first quest waits for them.
  static bool isInSight(const Live<Node>& screen, TutorialInfoType type);
  void ableCheckTutorialType();  // finds the existing pages; none can be shown before this
  // Shows the page on this screen, unless it is completed. Waits if another page is open.
  void ShowTutorial(Live<Node> screen, TutorialInfoType type);
  void closeTutorialWindow(int screenId);   // then shows the next waiting page; 0 closes it on any screen
  static void skipAll();                    // for tests that don't click the requested controls
  void changeParentObj(Live<Node> screen);  // sets the node with the controls that the page points at
  void tutorialPassed(int bits);            // sends the bits to the server
  void tutorialInfoPassed(TutorialInfoType type);

  void registerLinkAction(TutorialInfoType type, int step, Callback<> action);
  void processAction(TutorialInfoType type);  // runs the action of the current step
  // Sets an action that runs when a later page is activated.
  void setTriggerTutorial(TutorialInfoType type, Callback<> action);
  void activateTriggerTutorial(TutorialInfoType type);

  void QuestAutoStart();  // makes the hero start the first quest, once per device

  Routine Init() override;
  void OnLogOut() override;

 private:
  struct Reserved {
    Live<Node> screen;
    TutorialInfoType type{};
  };
  void show(const Reserved& page);
  std::optional<Reserved> getAbleReserveTutorial();
  void updateTutorialState(int64_t bits);
  Routine startFirstQuest();

  Live<TutorialMainWindow> tutorialWindow_;
  std::deque<Reserved> reserved_;
  Set<TutorialInfoType> able_;  // absent until ableCheckTutorialType() has run
  int linkActionCurSeq_ = 0;    // number of the current step, from 1
  std::map<std::pair<TutorialInfoType, int>, Callback<>> linkActions_;
  Dict<TutorialInfoType, Callback<>> triggers_ = empty;
  bool firstQuestAutoStarted_ = false;
  Handle firstQuest_;
};

}  // namespace Kelvo
