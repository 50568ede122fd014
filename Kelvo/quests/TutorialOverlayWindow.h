#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// A window with a button for skipping the first tutorial.
class TutorialOverlayWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Skip;
  FIELDS(base<WidgetWindow>(this), Btn_Skip)
  void plain(Node& node);

  Callback<> onSkip;
  void OnSkip();  // asks for confirmation
  bool closeOthers() const override { return false; }
  bool Close() override { return false; }  // closes only when the tutorial ends
  void onWake() override;
};

}  // namespace Kelvo
