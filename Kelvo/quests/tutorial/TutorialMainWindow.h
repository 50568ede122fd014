#pragma once
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Lies over a screen, explains it page by page, and points at what the player shall touch next.
class TutorialMainWindow : public WidgetWindow {
 public:
  Live<Node> clickboard;  // a tap turns the page
  List<Live<TutorialInfoElement>> elementList = empty;
  FIELDS(base<WidgetWindow>(this), clickboard, elementList)
  static void plain(Node& node);

  void OnShow(Live<Node> screen, TutorialInfoType type);
  void OnClick_Next();
  int getParentId() const;  // of the screen; 0 without one
  bool isCurTutorial(TutorialInfoType type) const;
  void changeParentObj(Live<Node> screen);

  bool closeOthers() const override { return false; }
  void onWake() override;
  void onFrame() override;

 private:
  void CloseTutorialWindow();

  Live<TutorialInfoElement> curViewElement_;
  Live<Node> curParentObj_;
  int unseen_ = 0;  // frames since the screen has gone
};

}  // namespace Kelvo
