#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class SmartGrid;

// Connects a mark on a page with a control of the explained screen: the mark moves to the control with the same
// nameTag.
class TutorialInfoMagnet : public Component {
 public:
  Text nameTag = "";
  FIELDS(nameTag)

  // Returns the tag for a control to click, used by plain templates of pages and screens.
  static Text tagOf(TutorialInfoType type, int step);
  static void add(Node& control, TutorialInfoType type, int step) {
    control.add<TutorialInfoMagnet>().nameTag = tagOf(type, step);
  }
  // Marks the position of the list's first cell.
  static void addToFirst(SmartGrid& list, TutorialInfoType type, int step);
};

// A button on a tutorial page that is clicked in place of the control below it.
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

ENUM(TutorialActionType, Normal, UserInput);  // UserInput pages wait for a click on the marked control

// The pages of one TutorialInfoType.
class TutorialInfoElement : public Component {
 public:
  TutorialInfoType curType{};
  TutorialActionType actionType{};
  List<Live<Node>> infoList = empty;
  FIELDS(curType, actionType, infoList)

  // Returns whether the type matches. Then the first page is shown in the next frame, otherwise the element is hidden.
  bool SetShow(Live<Node> screen, TutorialMainWindow& window, TutorialInfoType type);
  bool OnNext();  // shows the next page, unless this one waits for a click; returns true after the last page
  void changeParentObj(Live<Node> screen);
  void onFrame() override;

 private:
  void refreshShowPage();
  void refreshSub_PageUpdate();
  void OnClick_Action();
  Routine showFirstPage();
  Routine updateMarks();

  int showPagePos_ = 0;  // index of the next page; -1 after the last one
  bool waitAction_ = false;
  Live<Node> curParentObj_, curPageObj_;
  Live<TutorialMainWindow> parentMainWindow_;
  Vector2 screenSize_;  // canvas size for which the marks were placed
  Handle opening_;
};

}  // namespace Kelvo
