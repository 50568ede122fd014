#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// The close button that all windows share, with the title of the one on top, and the stack of those that are open.
class CloseBtn : public WidgetBase {
 public:
  Live<Label> tmp_title;
  Live<Node> line;
  bool atPanel = false;  // of a plain window, at its corner
  FIELDS(tmp_title, line, atPanel)

  static Live<CloseBtn> instance();
  static const List<Live<WidgetWindow>>& getWindowList();  // the lowest first
  static bool isInOpenedList(const WidgetWindow& window);
  static Live<WidgetWindow> getLastActive();
  static void Clear();
  static void OnShowWindow(WidgetWindow& window, bool show);
  // Of a plain window; a drawn one has it beside the shared button. Labels that are fields may have another text by
  // now.
  static void writeTitle(const WidgetWindow& window, bool alsoFields);
  bool DoClick();  // closes the one on top; false when there is none
  void OnClick() { DoClick(); }

  static void StaticInit() { windowList_.clear(); }
  static void plain(Node& node);
  void onWake() override;
  void onLateFrame() override { standAtPanel(); }  // as large as the screen is now

 private:
  void standAtPanel();
  bool isCovered(const WidgetWindow& front) const;
  static inline List<Live<WidgetWindow>> windowList_ = empty;
  static inline Live<CloseBtn> instance_;
};

}  // namespace Kelvo
