#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// The close button shared by all windows, with the title of the front one. Also keeps the stack of open windows.
class CloseBtn : public WidgetBase {
 public:
  Live<Label> tmp_title;
  Live<Node> line;
  bool atPanel = false;  // moves the button to the corner of the front window's panel
  FIELDS(tmp_title, line, atPanel)

  static Live<CloseBtn> instance();
  static const List<Live<WidgetWindow>>& getWindowList();  // from bottom to top
  static bool isInOpenedList(const WidgetWindow& window);
  static Live<WidgetWindow> getLastActive();
  static void Clear();
  static void OnShowWindow(WidgetWindow& window, bool show);
  // Writes the title into the panel of a plain window; other windows show it beside the shared button. If alsoFields is
  // false, skips a label that is a field of the window, since the window may have changed its text.
  static void writeTitle(const WidgetWindow& window, bool alsoFields);
  bool DoClick();  // closes the top window; returns false if there is none
  void OnClick() { DoClick(); }

  void plain(Node& node);
  void onWake() override;
  void onLateFrame() override { moveToPanel(); }  // the screen size may have changed

 private:
  void moveToPanel();
  bool isCovered(const WidgetWindow& front) const;
  static inline List<Live<WidgetWindow>>& windowList_ = resetAtStart(empty);
  static inline Live<CloseBtn> instance_;
};

}  // namespace Kelvo
