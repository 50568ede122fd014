#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class EventDataWindow : public WidgetWindow {};
class EventAchievementWindow : public WidgetWindow {};
class EventPremiumPassWindow : public WidgetWindow {};
class StarterPackMainWindow : public WidgetWindow {
 public:
  using WidgetWindow::Show;
  static void Open(bool /*showClose*/) {}
};

}  // namespace Kelvo
