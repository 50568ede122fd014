#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Lets a player leave the first lesson.
class TutorialOverlayWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Skip;
  FIELDS(base<WidgetWindow>(this), Btn_Skip)
  static void plain(Node& node);

  Callback<> onSkip;
  void OnSkip();  // asks first
  bool closeOthers() const override { return false; }
  bool Close() override { return false; }  // it ends with the lesson
  void onWake() override;
};

}  // namespace Kelvo
