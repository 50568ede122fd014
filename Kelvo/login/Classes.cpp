#include "Kelvo/Classes.h"

#include "Kelvo/login/AccountWindows.h"
#include "Kelvo/login/EulaWindow.h"
#include "Kelvo/login/ExitConfirmWindow.h"
#include "Kelvo/login/FindMyCharacterWindow.h"
#include "Kelvo/login/LoginMessageWindow.h"
#include "Kelvo/login/LoginScene.h"
#include "Kelvo/login/LogInWindow.h"
#include "Kelvo/login/PatchWindow.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/login/SelectServerWindow.h"

namespace Kelvo {

void addLoginClasses() {
  addComponentClasses({
      {&componentClass<AccountConfirmWindow>(), "ui/AccountConfirmWindow"},
      {&componentClass<EulaWindow>(), "ui/EulaWindow"},
      {&componentClass<ExitConfirmWindow>(), "ui/ExitConfirmWindow"},
      {&componentClass<FacebookLoginWindow>(), "ui/Facebook_Login"},
      &componentClass<FindMyCharacterItem>(),
      &componentClass<FindMyCharacterWindow>(),
      {&componentClass<LogInWindow>(), "ui/LoginWindow"},
      {&componentClass<LoginAccountWindow>(), "ui/Login_LoginID"},
      &componentClass<LoginMessageWindow>(),
      &componentClass<LoginScene>(),
      &componentClass<PatchWindow>(),
      &componentClass<ReconnectWindow>(),
      &componentClass<SelectServerItem>(),
      &componentClass<SelectServerWindow>(),
  });
}

}  // namespace Kelvo
