/*
 * Registers the login classes with the engine in one call, grouped by how each is found: windows,
 * screens under a common path, screens with a path of their own, and plain components.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/login/AccountWindows.h"
#include "Kelvo/login/CreateWindow.h"
#include "Kelvo/login/EulaWindow.h"
#include "Kelvo/login/ExitConfirmWindow.h"
#include "Kelvo/login/FindMyCharacterWindow.h"
#include "Kelvo/login/FishingGame.h"
#include "Kelvo/login/LobbyScenes.h"
#include "Kelvo/login/LoginMappingKey.h"
#include "Kelvo/login/LoginMessageWindow.h"
#include "Kelvo/login/LoginScene.h"
#include "Kelvo/login/LogInWindow.h"
#include "Kelvo/login/PatchWindow.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/login/SelectServerWindow.h"
#include "Kelvo/login/SelectWindow.h"
#include "Kelvo/login/StoryWindow.h"
#include "Kelvo/login/VideoClip.h"

namespace Kelvo {

void addLoginClasses() {
  addWindows<ExitConfirmWindow>();
  // The prefix is followed by the class name: EulaWindow::Show loads "ui/EulaWindow".
  addScreens<AccountConfirmWindow, EulaWindow, CreateWindow, LogInWindow, LoginMappingKeyDisplayPopUp,
             LoginMappingKeyLinkPopUp, SelectWindow>("ui/");
  // These two paths don't follow the class names. They must match the ones that the Show methods
  // in AccountWindows.cpp load.
  addScreenAt<FacebookLoginWindow>("ui/Facebook_Login");
  addScreenAt<LoginAccountWindow>("ui/Login_LoginID");
  addComponents<CreatePreviewWidget, CreatePreviewWidget::Cell, CreateScene, FindMyCharacterItem, FindMyCharacterWindow,
                FishingGame, LobbyChrBtn, LoginMessageWindow, LoginScene, LoginSceneConnecting, PatchWindow,
                ReconnectWindow, SelectChrSlot, SelectRaceTypeBtn, SelectScene, SelectServerItem, SelectServerWindow,
                StoryWindow, Video, VideoClip>();
}

}  // namespace Kelvo
