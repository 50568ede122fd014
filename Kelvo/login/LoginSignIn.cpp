// The part of LoginScene that signs in with an account of the platform.

#include <random>

#include "engine/platform/Services.h"
#include "engine/Settings.h"
#include "engine/ui/Control.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/login/LoginMappingKey.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/login/LoginScene.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/KelvoWebWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/util/Base64.h"

namespace Kelvo {

using SceneHelper::setActive;

static constexpr std::string_view loginType = "PlatformLoginType";  // account type of the last sign-in
static constexpr std::string_view appleUser = "PlatformLoginTemp";  // user id, which is enough to sign in again
static constexpr float timeout = 5;                                 // seconds to wait for a partner's sign-in window

static int lastType() { return settings().get(loginType, 0); }

void LoginScene::initPlatformSystem() {
  auto connect = [&](Live<Button> button, AccountType type) {
    GUIHelper::AddButtonHandler(button, *this, [type](LoginScene& self) { self.signIn(int(type)); });
  };
  connect(Btn_PlatformGuest, AccountType::Guest);
  connect(Btn_PlatformGoogle, AccountType::Google);
  connect(Btn_PlatformApple, AccountType::Apple);
  connect(Btn_PlatformFB, AccountType::Facebook);
  GUIHelper::AddButtonHandler(Btn_PlatformLogout, *this, &LoginScene::processLogout);
  for (auto& button : {Btn_ShowMappingDisplay, Btn_ShowMappingLink}) {
    GUIHelper::AddButtonHandler(button, *this, &LoginScene::DoShowMappingPopUP);
    setActive(button, false);
  }
  GUIHelper::AddButtonHandler(Btn_SelectLogin, *this,
                              [](LoginScene& self) { self.refreshParentUI(LoginUIState::Platform); });
  if (Btn_PlatformGoogle) Btn_PlatformGoogle->node().setIndex(0);
  refreshParentUI(LoginUIState::SelectLogin);
}

void LoginScene::refreshParentUI(LoginUIState state) {
  setActive(parentLoginUIs, state == LoginUIState::LoginUI);
  setActive(parentPlatformUIs, state == LoginUIState::Platform);
  setActive(parentConnectUIs, state == LoginUIState::Connecting);
  setActive(parentSelectLogins, state == LoginUIState::SelectLogin);
}

// After signing in with a partner's account, only this type is offered until the player signs out.
void LoginScene::refreshPlatformBtns() {
  auto& setting = KelvoBuildSetting::currentSetting();
  auto last = AccountType(lastType());
  bool any = last == AccountType::None || last == AccountType::Guest;
  setActive(Btn_PlatformGuest, any);
  setActive(Btn_PlatformGoogle, setting.enableGoogleLogin && (any || last == AccountType::Google));
  setActive(Btn_PlatformApple, setting.enableAppleLogin && (any || last == AccountType::Apple));
  setActive(Btn_PlatformFB, setting.enableFacebookLogin && (any || last == AccountType::Facebook));
}

void LoginScene::startPlatformLogin() {
  refreshPlatformBtns();
  auto last = AccountType(lastType());
  if (last == AccountType::None || last == AccountType::Guest)
    refreshParentUI(LoginUIState::SelectLogin);
  else
    signIn(int(last));
}

void LoginScene::signIn(int accountType) {
  stop(signingIn_);
  if (KelvoWebWindow::instance) KelvoWebWindow::instance->Close();  // may show the page of another sign-in
  switch (AccountType(accountType)) {
    case AccountType::Guest:
      refreshParentUI(LoginUIState::Connecting);
      return logInToPlatform(accountType, GameClient::deviceId(), Text(""));
    case AccountType::Apple:
      refreshParentUI(LoginUIState::Connecting);
      return signInWithApple();
    case AccountType::Google:
    case AccountType::Facebook: {
      refreshParentUI(LoginUIState::Connecting);
      bool google = accountType == int(AccountType::Google);
      signingIn_ = start(signInWith(google ? services().gameAccount : services().socialAccount, accountType));
      return;
    }
    default:
      return;
  }
}

void LoginScene::resetSignIn() { refreshParentUI(LoginUIState::Platform); }

// The partner's window may have been lost, so shows the buttons again after a while. A late result still counts, unless
// the player has started another sign-in meanwhile.
Routine LoginScene::signInWith(Ref<engine::SignIn> partner, int accountType) {
  co_await partner->start();
  auto account = partner->account();
  if (!account) {
    auto asking = partner->signIn();
    double begun = frameTime.sinceStart;
    while (!asking->done() && frameTime.sinceStart - begun < timeout) co_await nextFrame();
    if (!asking->done()) resetSignIn();
    co_await asking;
    if (asking->succeeded()) account = partner->account();
  }
  if (account && !account->token.reveal().isEmpty())
    logInToPlatform(accountType, account->id, account->token);
  else
    resetSignIn();
}

void LoginScene::logInToPlatform(int accountType, const Secret<Text>& accountId, const Secret<Text>& idToken) {
  auto step = make<LoginProcess::LogInToPlatformServer>(false);
  step->accountType = accountType;
  step->accountId = accountId;
  step->idToken = idToken;
  step->guestKey = LoginModule::Instance->getGuestKey();
  step->platformLoginSuccess = {*this, &LoginScene::processPlatformLoginSuccess};
  step->platformLoginFail = {*this, &LoginScene::processPlatformLoginFail};
  step->onCompleted = [self = Live(*this), accountType, accountId] {
    settings().set(loginType, accountType);
    settings().flush();
    if (accountType == int(AccountType::Apple)) ClientSaveData::SetString(appleUser, accountId.reveal());
    if (self) self->processPlatformLoginSuccess();
  };
  LoginModule::Instance->Process({step});
}

void LoginScene::processPlatformLoginSuccess() {
  refreshParentUI(LoginUIState::LoginUI);
  auto user = LoginModule::Instance->user();
  showServerName(user ? user->selectedGameServerIdx() : -1);
  auto last = AccountType(lastType());
  setActive(imgPlatformGoogle, last == AccountType::Google);
  setActive(imgPlatformApple, last == AccountType::Apple);
  setActive(imgPlatformFB, last == AccountType::Facebook);
  setActive(imgPlatformGuest, last == AccountType::None || last == AccountType::Guest);
  ShowLoginMappingKeyPopUpIfNeeded(lastType());
}

// If this application is discontinued, or succeeds another one, the player may transfer the account.
void LoginScene::ShowLoginMappingKeyPopUpIfNeeded(int platformLoginType) {
  if (!LoginMappingKeyDisplayPopUp::MappingKeySet) return;
  auto& check = *VersionCheckModule::Instance;
  bool shown = check.ShouldShowMappingKeyPopUp(platformLoginType), old = check.IsOldApp();
  setActive(Btn_ShowMappingDisplay, shown && old);
  setActive(Btn_ShowMappingLink, shown && !old && LoginMappingKeyDisplayPopUp::MappingDate == 0);
  if (shown && !ClientSaveData::LoginMappingPopUpHide.get()) DoShowMappingPopUP();
}

void LoginScene::DoShowMappingPopUP() {
  if (VersionCheckModule::Instance->IsOldApp())
    LoginMappingKeyDisplayPopUp::Show();
  else if (LoginMappingKeyDisplayPopUp::MappingDate == 0)
    LoginMappingKeyLinkPopUp::Show();
}

void LoginScene::processLogout() {
  if (lastType() == int(AccountType::Facebook)) services().socialAccount->signOut();
  if (lastType() == int(AccountType::Google)) services().gameAccount->signOut();
  settings().set(LoginProcess::LogInToPlatformServer::checkRequired, 1);
  settings().set(loginType, int(AccountType::Guest));
  settings().flush();
  ClientSaveData::RemoveKey(appleUser);
  refreshParentUI(LoginUIState::Platform);
  refreshPlatformBtns();
  LoginModule::Instance->CloseConnections();
}

// --- Apple, by a web page

// Returns the user id of the last sign-in. Moves it from the settings, where earlier versions have stored it
// unencrypted.
static Text storedAppleUser() {
  if (auto old = settings().get(appleUser, Text("")); !old.isEmpty()) {
    auto id = fromBase64(old);
    ClientSaveData::SetString(appleUser, std::string(id.begin(), id.end()));
  }
  if (settings().has(appleUser)) {
    settings().remove(appleUser);
    settings().flush();
  }
  return ClientSaveData::GetString(appleUser);
}

void LoginScene::signInWithApple() {
  auto known = lastType() == int(AccountType::Apple) ? storedAppleUser() : Text();
  if (known.isEmpty()) return openApplePage();
  logInToPlatform(int(AccountType::Apple), known, Text(""));
}

void LoginScene::openApplePage() {
  auto& setting = KelvoBuildSetting::currentSetting();
  auto server = VersionCheckModule::Instance->platformServerAddr().str();
  // Prevents forged replies: the state is random, and only messages from the platform's own page are accepted.
  auto address = format(
      "{0}?client_id={1}&redirect_uri={2}TovakPlatform/Account/{3}&response_type=code&scope=name"
      "&response_mode=form_post&state={4}",
      setting.appleAuthUrl, setting.appleClientId, server, setting.iosSigninUrl, std::random_device()());
  auto fail = whileAlive(*this, &LoginScene::resetSignIn);
  auto answer = whileAlive(*this, &LoginScene::OnAppleAnswer);
  if (auto window = KelvoWebWindow::instance)
    window->ShowWeb(address, false, {.onMessage = answer, .onError = fail, .onClose = fail, .allowedOrigin = server});
  else
    resetSignIn();
}

void LoginScene::OnAppleAnswer(Text message) {
  KelvoWebWindow::instance->Close();  // only the first reply counts
  auto answer = JsonSerialize::deserializeFromJson<PacketSignInWithApple>(message, false);
  bool good = answer && answer->resultCode == 0 && !answer->userId.isEmpty() && !answer->id_Token.reveal().isEmpty();
  if (!good) return resetSignIn();
  logInToPlatform(int(AccountType::Apple), answer->userId, answer->id_Token);
}

}  // namespace Kelvo
