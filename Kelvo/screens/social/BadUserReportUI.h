#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class BadUserReportUI : public WidgetWindow {
 public:
  static bool IsMyUserInfo(uint64_t /*teamId*/) { return false; }
};

}  // namespace Kelvo
