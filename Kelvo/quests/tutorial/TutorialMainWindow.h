#pragma once
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// An overlay that explains a screen page by page, and marks the control that the player should touch next.
class TutorialMainWindow : public WidgetWindow {
 public:
  Live<Node> clickboard;  // a tap shows the next page
  List<Live<TutorialInfoElement>> elementList = empty;
  FIELDS(base<WidgetWindow>(this), clickboard, elementList)
  void plain(Node& node);

  void OnShow(Live<Node> screen, TutorialInfoType type);
  void OnClick_Next();
  int getParentId() const;  // id of the explained screen; 0 if there is none
  bool isCurTutorial(TutorialInfoType type) const;
  void changeParentObj(Live<Node> screen);

  bool closeOthers() const override { return false; }
  void onWake() override;
  void onFrame() override;

 private:
  void CloseTutorialWindow();

  Live<TutorialInfoElement> curViewElement_;
  Live<Node> curParentObj_;
  int unseen_ = 0;  // number of frames since the screen was hidden
};

}  // namespace Kelvo
