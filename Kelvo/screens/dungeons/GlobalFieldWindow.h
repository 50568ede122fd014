#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct GlobalFieldData;
}

namespace Kelvo {

// The way into the field that several game servers share. There is a line in front of it.
class GlobalFieldWindow : public WidgetWindow {
 public:
  Live<Button> m_enterPlay, m_cancel;
  Live<Node> refreshing;  // while it asks which field is open
  Live<Node> entering;    // while the player stands in line
  Live<Label> tmp_waiting;
  Live<Label> tmp_fieldName;  // of the one that is open
  FIELDS(base<WidgetWindow>(this), m_enterPlay, m_cancel, refreshing, entering, tmp_waiting, tmp_fieldName)
  static void plain(Node& node);

  void OnEnterPlay();
  void OnCancel();  // closes the window for who isn't in line
  bool closeOthers() const override { return false; }
  void Show(bool show) override;
  bool Close() override;  // leaves the line
  void DoInvalidate() override;
  void onWake() override;

 private:
  Routine TryToEnter(Text fieldId);
  void onPlace(int waitingNum, int line);
  void DoEnter();
  void leaveLine();
  void giveUpPlace();

  Ptr<const GlobalFieldData> openedFieldData_;
  bool receivingState_ = false;
  Handle line_;
  int lineNumber_ = 0;  // an answer for an earlier line, or after its end, doesn't count
};

}  // namespace Kelvo
