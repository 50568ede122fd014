#pragma once
#include <deque>
#include <map>
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class TutorialMainWindow;

// Pages of the tutorial. Numbers are stored as bits of the character.
ENUM(TutorialInfoType, None, Info_01 = 10, Info_02, Info_03, Info_04, Info_05, Info_06, Info_07, Info_08, Info_09,
     Info_10, Info_11, Info_12, Info_13, Info_14, Info_15, Info_16, Info_17, Info_18, Info_19, Info_20, Info_21,
     Info_22, Info_23, Info_24, Info_25, Info_26, Info_27, Info_28, Info_29, Info_08_1 = 100, Info_20_1, Info_09_1,
     Info_09_2, Info_11_1, Info_09_3, Info_01_1, Info_01_2);

// Bits of their own, as they are stored.
ENUM(TutorialType, None, TutorialScene);

// Explains a screen when a character opens it for the first time. The server knows what he has seen.
//
// Pages may ask for presses on the screen below them. The screen says what these do, by their number, right after it
// has asked for the page:
//   tutorials->ShowTutorial(node(), TutorialInfoType::Info_11_1);
//   tutorials->registerLinkAction(TutorialInfoType::Info_11_1, 1, [self = Live(*this)] { ... });
// Its `plain` marks what is to be pressed: TutorialInfoMagnet::add(button, TutorialInfoType::Info_11_1, 1);
class TutorialMgr : public Module<TutorialMgr> {
 public:
  bool DevMode = false;              // nothing counts as passed
  Callback<> linkAction_QuestStart;  // as if the player pressed his main quest beside the fight; none without one
  Callback<> linkAction_Tuto01End;   // once he has seen the last page of his first field

  bool isShowTutorial() const;
  bool isCurTutorial(TutorialInfoType type) const;
  bool judgeTutorialPassed(TutorialInfoType type) const;
  // Whether the player sees what the page explains. The first quest waits for those of the first field in any case.
  static bool isInSight(const Live<Node>& screen, TutorialInfoType type);
  void ableCheckTutorialType();  // finds out which pages there are; none is shown before
  // Over that screen, unless it is passed; while another page shows, it waits.
  void ShowTutorial(Live<Node> screen, TutorialInfoType type);
  void closeTutorialWindow(int screenId);   // shows what waits; 0 for any screen
  static void skipAll();                    // for testers, who press nothing that a page asks for
  void changeParentObj(Live<Node> screen);  // where the controls are that the page points at
  void tutorialPassed(int bits);            // tells the server
  void tutorialInfoPassed(TutorialInfoType type);

  void registerLinkAction(TutorialInfoType type, int step, Callback<> action);
  void processAction(TutorialInfoType type);  // of the step that is due
  // Action for when a page that comes later is due.
  void setTriggerTutorial(TutorialInfoType type, Callback<> action);
  void activateTriggerTutorial(TutorialInfoType type);

  void QuestAutoStart();  // sends the hero to his first quest, once on each device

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
  Set<TutorialInfoType> able_;  // absent until somebody has looked
  int linkActionCurSeq_ = 0;    // of the step that is due
  std::map<std::pair<TutorialInfoType, int>, Callback<>> linkActions_;
  Dict<TutorialInfoType, Callback<>> triggers_ = empty;
  bool firstQuestAutoStarted_ = false;
  Handle firstQuest_;
};

}  // namespace Kelvo
