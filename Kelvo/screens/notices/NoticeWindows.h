#pragma once
#include "Kelvo/core/contents/NoticeDataManager.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct NoticeInfoScheme;
}  // namespace KelvoBattleLib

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

// Runs across the screen.
class NoticeDirectMsg : public WidgetBase {
 public:
  void setDirectMsgData(const Ref<NoticeInfoScheme>& /*notice*/) {}
  void setDirectMsgData(const Text& /*message*/) {}
  void removeDirectMsg(uint64_t /*noticeId*/) {}
};

}  // namespace Kelvo
