#include "Kelvo/login/ExitConfirmWindow.h"

#include "engine/ui/Control.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/SceneLoader.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(ExitConfirmWindow)

void ExitConfirmWindow::onWake() {
  WidgetWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Quit, *this, [](ExitConfirmWindow&) { AppHelper::Quit(); });
  GUIHelper::AddButtonHandler(Btn_GoToChrSelect, *this, [](ExitConfirmWindow&) { leaveTo(SceneType::SelectScene); });
  GUIHelper::AddButtonHandler(Btn_Logout, *this, [](ExitConfirmWindow&) { leaveTo(SceneType::LoginScene); });
  GUIHelper::AddButtonHandler(Btn_Cancel, *this, [](ExitConfirmWindow& self) { self.Close(); });
}

void ExitConfirmWindow::leaveTo(SceneType next) {
  GameTime::Logout();
  NetMsgExtension::RequestWithLock(
      make<GoToSelectChr>(),
      Callback<GoToSelectChr::Result&>([next](GoToSelectChr::Result&) { SceneLoader::instance().Load(next); }));
}

}  // namespace Kelvo
