/*
 * Signs the player in again by running LoginModule's steps in two batches. Show puts a
 * ReconnectWindow on a newly loaded title screen, and onBegin starts the routine that closes the
 * old connections and signs in to the platform. Success there queues the game server, the team
 * list and the choice of the same team, after which Session receives the new data. Errors end in a
 * message whose confirmation leads to the login scene. Init registers the window with LoginModule,
 * and giveUp, OnReconnected and Abandon all undo that through Release.
 */
#include "Kelvo/login/ReconnectWindow.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/login/LoginScene.h"
#include "Kelvo/login/LogInWindow.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/ui/windows/MessageWindow.h"

namespace Kelvo {

bool ReconnectWindow::CheckReconnectable() {
  return Session::HasInstance() && Session::teamId() != 0 && LoginModule::Instance &&
         LoginModule::Instance->selectedTeamInfo() && !Session::KickFromServer;
}

bool ReconnectWindow::Show() {
  if (BatterySaver::Instance) BatterySaver::Instance->resetBatterSaver();
  // In the login scene, the title screen only appears after the patch.
  if (LogInWindow::instance || LoginScene::instance()) return false;
  // The reason is picked while KickFromServer is still set, and the flag is cleared afterwards.
  // Left set, it would make CheckReconnectable refuse the next lost connection too.
  if (!CheckReconnectable()) {
    LoginScene::reason = Session::KickFromServer ? "DisconnectByDuplicated" : "disconnected";
    SceneLoader::instance().Load(SceneType::LoginScene);
    Session::KickFromServer = false;
    return false;
  }
  auto cover = ResourceLoadHelper::LoadByPath("ui/LoginWindow", true, nullptr);
  auto window = cover ? cover->get<LogInWindow>() : nullptr;
  if (!window) return false;
  MessageWindow::CloseWnd();  // an open question may refer to data that is loaded again
  keepAcrossScenes(*cover);
  cover->add<ReconnectWindow>().Init(*window, Session::teamId());
  auto& rect = Rect::of(*cover);
  rect.setPivot({0, 0});
  rect.fill();
  if (auto canvas = cover->get<Canvas>()) canvas->fit();  // otherwise, it has no size until the next frame
  window->Show();
  window->tmp_msg->setText(LocalStringMgr::getString("LoginScene", "newid.connecting"));
  return true;
}

void ReconnectWindow::Abandon() {
  if (!instance_) return;
  LoginModule::Instance->Process(empty);
  instance_->Release();
}

// The id is copied here, so the same character is chosen later even if Session changes during the
// sign-in.
void ReconnectWindow::Init(LogInWindow& window, uint64_t teamId) {
  instance_ = *this;
  loginWindow_ = window;
  teamId_ = teamId;
  LoginModule::Instance->RegisterEventHandler(*this);
}

// Clearing showError_ keeps onFrame from opening the message again. Unregistering comes before
// destroy, so that LoginModule isn't left with a handler whose node is gone.
void ReconnectWindow::Release() {
  showError_ = {};
  LoginModule::Instance->UnregisterEventHandler(*this);
  destroy(node());
}

void ReconnectWindow::giveUp() {
  Release();
  SceneLoader::instance().Load(SceneType::LoginScene);
}

// --- steps

void ReconnectWindow::onBegin() { start(begin()); }

Routine ReconnectWindow::begin() {
  auto& module = *LoginModule::Instance;
  module.CloseConnections();
  co_await seconds(1);
  auto platform = module.platformSvr();
  if (!platform) {
    giveUp();
    co_return;
  }
  auto step = make<LoginProcess::LogInToPlatformServer>(true);
  step->accountType = platform->accountType;
  step->accountId = platform->accountId;
  // Apple's token can only be used once.
  if (platform->accountType != int(AccountType::Apple)) step->idToken = platform->idToken;
  step->guestKey = module.getGuestKey();
  step->platformLoginSuccess = {*this, &ReconnectWindow::SelectGameServer};
  // Through Live, a late failure has no effect once the window is gone. The fixed key sends it
  // down the same path as the errors of LoginModule's own steps.
  step->platformLoginFail = [self = Live(*this)](ILoginProcess::LoginErrorType, const Text&) {
    if (self) self->OnProcessError(ILoginProcess::LoginErrorType::Error, "platformserver.failed", "");
  };
  module.Process({step});
}

void ReconnectWindow::SelectGameServer() {
  if (isDestroyed()) return;
  auto user = LoginModule::Instance->user();
  auto server = user->gameServerList.getIf([&](auto& one) { return one->idx == user->selectedGameServerIdx(); });
  // A server that has left the list or is locked can't be joined again, so the player chooses anew
  // in the login scene.
  if (!server || server->locked()) return giveUp();
  if (auto events = EventDataManager::Instance) events->resetFirstLoad();
  auto character = make<LoginProcess::SelectTeam>(teamId_);
  character->onCompleted = {*this, &ReconnectWindow::OnReconnected};
  LoginModule::Instance->Process(
      {make<LoginProcess::LogInToGameServer>(), make<LoginProcess::GetTeamList>(), character});
}

// Only the release depends on the window still being there; Session gets the new team data either
// way.
void ReconnectWindow::OnReconnected() {
  if (!isDestroyed()) Release();
  auto selected = LoginModule::Instance->selectedTeamInfo();
  if (Session::instance)
    Session::instance->setTeamInfo(selected->teamInfo, selected->eventUserInfo, selected->guildJoinState,
                                   selected->friends, selected->userPurchases);
}

// --- events of LoginModule

void ReconnectWindow::OnProcessStatus(const Text& message) { loginWindow_->tmp_msg->setText(message); }

bool ReconnectWindow::OnProcessError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg) {
  MessageWindowCallback leave = [self = Live(*this)](MessageWindowResultType) {
    if (self) return self->giveUp();
    SceneLoader::instance().Load(SceneType::LoginScene);
  };
  // Kept as a function with copies of the arguments, because onFrame may call it again long after
  // this call has returned. An OperationMsg brings its finished text in errArg, while for other
  // types err is a key in "errormsgs" and errArg fills it in.
  showError_ = [=] {
    if (type == ILoginProcess::LoginErrorType::OperationMsg)
      MessageWindow::ShowOkMsg(errArg, leave);
    else
      MessageWindow::ShowOk("errormsgs", err, leave, {errArg});
  };
  showError_();
  return true;
}

// Other code may close the message, for example when the hero dies. Shows it again, since the player couldn't press
// anything behind this screen.
void ReconnectWindow::onFrame() {
  if (showError_ && !MessageWindow::isMessageWindowActive()) showError_();
}

}  // namespace Kelvo
