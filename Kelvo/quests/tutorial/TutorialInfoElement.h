#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class SmartGrid;

// A mark of a page moves to the control that has the same name on the screen below.
class TutorialInfoMagnet : public Component {
 public:
  Text nameTag = "";
  FIELDS(nameTag)

  // The name of what a page asks to press, where nobody has drawn either of them.
  static Text tagOf(TutorialInfoType type, int step);
  static void add(Node& control, TutorialInfoType type, int step) {
    control.add<TutorialInfoMagnet>().nameTag = tagOf(type, step);
  }
  static void addToFirst(SmartGrid& list, TutorialInfoType type, int step);  // where its first cell will be
};

// Button on a tutorial page that acts in place of the control below it.
class TutorialActionLinker : public Component {
 public:
  bool longPress = false;
  FIELDS(longPress)

  void processLinkAction(Callback<> action) { linkAction_ = std::move(action); }
  void OnClickAction();
  void onWake() override;

 private:
  Callback<> linkAction_;
};

ENUM(TutorialActionType, Normal, UserInput);  // the latter waits on pages that ask for a press

// The pages of one kind.
class TutorialInfoElement : public Component {
 public:
  TutorialInfoType curType{};
  TutorialActionType actionType{};
  List<Live<Node>> infoList = empty;
  FIELDS(curType, actionType, infoList)

  // Whether it is of that kind; then its first page comes in the next frame. Any other is hidden.
  bool SetShow(Live<Node> screen, TutorialMainWindow& window, TutorialInfoType type);
  bool OnNext();  // the next page, unless this one waits; true once there is none
  void changeParentObj(Live<Node> screen);
  void onFrame() override;

 private:
  void refreshShowPage();
  void refreshSub_PageUpdate();
  void OnClick_Action();
  Routine showFirstPage();
  Routine placeMarksAnew();

  int showPagePos_ = 0;  // of the page that comes next; -1 after the last one
  bool waitAction_ = false;
  Live<Node> curParentObj_, curPageObj_;
  Live<TutorialMainWindow> parentMainWindow_;
  Vector2 screenSize_;  // for which the marks stand where they are
  Handle opening_;
};

}  // namespace Kelvo
