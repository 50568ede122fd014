/*
 * Connects the four buttons of the exit window when it wakes. Quitting, changing the character and
 * signing out are handed to shared helpers, so the window keeps no state of its own.
 */
#include "Kelvo/login/ExitConfirmWindow.h"

#include "engine/ui/Control.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/screens/options/OptionPages.h"
#include "Kelvo/ui/GUIHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExitConfirmWindow)

void ExitConfirmWindow::onWake() {
  WidgetWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Quit, *this, [](ExitConfirmWindow&) { AppHelper::Quit(); });
  GUIHelper::AddButtonHandler(Btn_GoToChrSelect, *this,
                              [](ExitConfirmWindow&) { OptionInfoWindow::DoGoToChrSelect(); });
  GUIHelper::AddButtonHandler(Btn_Logout, *this, [](ExitConfirmWindow&) { OptionInfoWindow::DoLogout(); });
  // Only this button closes the window directly; the others leave that to what they start.
  GUIHelper::AddButtonHandler(Btn_Cancel, *this, [](ExitConfirmWindow& self) { self.Close(); });
}

}  // namespace Kelvo
