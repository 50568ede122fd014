#pragma once
#include "Kelvo/core/contents/NoticeDataManager.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// A message that must be read.
class NoticeWindow : public WidgetWindow {
 public:
  ENUM(NoticeType, Notice, Error);
  using WidgetWindow::Show;
  static void Show(const Text& /*message*/, Callback<> onClose, NoticeType /*type*/) { onClose(); }
};

class NoticeEventWindow : public WidgetWindow {
 public:
  void selectTab(NoticeDataManager::NoticeDataType /*type*/) {}
};

}  // namespace Kelvo
