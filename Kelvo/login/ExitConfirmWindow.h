#pragma once
#include "Kelvo/core/scenes/SceneType.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Asks the player whether to quit, to change the character, or to sign out.
class ExitConfirmWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Quit, Btn_GoToChrSelect, Btn_Logout, Btn_Cancel;
  FIELDS(base<WidgetWindow>(this), Btn_Quit, Btn_GoToChrSelect, Btn_Logout, Btn_Cancel)

  void onWake() override;
};

}  // namespace Kelvo
