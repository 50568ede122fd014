#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct GlobalFieldData;
}

namespace Kelvo {

// Entry to the field that several game servers share. Players may have to wait in line.
class GlobalFieldWindow : public WidgetWindow {
 public:
  Live<Button> m_enterPlay, m_cancel;
  Live<Node> refreshing;  // shown until the server has replied which field is open
  Live<Node> entering;    // shown while the player waits in line
  Live<Label> tmp_waiting;
  Live<Label> tmp_fieldName;  // name of the open field
  FIELDS(base<WidgetWindow>(this), m_enterPlay, m_cancel, refreshing, entering, tmp_waiting, tmp_fieldName)
  void plain(Node& node);

  void OnEnterPlay();
  void OnCancel();  // leaves the line
  bool closeOthers() const override { return false; }
  void Show(bool show) override;
  bool Close() override;  // also leaves the line
  void DoInvalidate() override;
  void onWake() override;

 private:
  Routine TryToEnter(Text fieldId);
  void onQueuePosition(int waitingNum, int attempt);
  void DoEnter();
  void leaveLine();

  Ptr<const GlobalFieldData> openedFieldData_;
  bool receivingState_ = false;
  Handle queueing_;
  int attempt_ = 0;  // increased when the player joins or leaves, so that late replies are ignored
};

}  // namespace Kelvo
