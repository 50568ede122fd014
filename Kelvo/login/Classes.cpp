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

namespace Kelvo {

void addLoginClasses() {
  addComponentClasses({
      {&componentClass<AccountConfirmWindow>(), "ui/AccountConfirmWindow"},
      {&componentClass<EulaWindow>(), "ui/EulaWindow"},
      window<ExitConfirmWindow>(),
      {&componentClass<FacebookLoginWindow>(), "ui/Facebook_Login"},
      &componentClass<CreatePreviewWidget>(),
      &componentClass<CreatePreviewWidget::Cell>(),
      &componentClass<CreateScene>(),
      {&componentClass<CreateWindow>(), "ui/CreateWindow"},
      &componentClass<FindMyCharacterItem>(),
      &componentClass<FindMyCharacterWindow>(),
      &componentClass<FishingGame>(),
      &componentClass<LobbyChrBtn>(),
      {&componentClass<LogInWindow>(), "ui/LoginWindow"},
      {&componentClass<LoginAccountWindow>(), "ui/Login_LoginID"},
      {&componentClass<LoginMappingKeyDisplayPopUp>(), "Ui/LoginMappingKeyDisplayPopUp"},
      {&componentClass<LoginMappingKeyLinkPopUp>(), "Ui/LoginMappingKeyLinkPopUp"},
      &componentClass<LoginMessageWindow>(),
      &componentClass<LoginScene>(),
      &componentClass<LoginSceneConnecting>(),
      &componentClass<PatchWindow>(),
      &componentClass<ReconnectWindow>(),
      &componentClass<SelectChrSlot>(),
      &componentClass<SelectRaceTypeBtn>(),
      &componentClass<SelectScene>(),
      &componentClass<SelectServerItem>(),
      &componentClass<SelectServerWindow>(),
      {&componentClass<SelectWindow>(), "ui/SelectWindow"},
      &componentClass<StoryWindow>(),
  });
}

}  // namespace Kelvo
