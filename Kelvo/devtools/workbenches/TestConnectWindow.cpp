/*
 * Signs in and enters a field by a chain of callbacks. open() starts the modules and shows the
 * login window as a cover; then signIn, SelectGameServer, SelectTeam and OnConnectCompleted each
 * hand steps to LoginModule, whose completion calls the next link. InitTest ends the chain by
 * starting the battle or loading the field. The window and its cover live through scene changes
 * until Release destroys them, and the callbacks check for a destroyed window because a reply can
 * arrive after that.
 */
#include "Kelvo/devtools/workbenches/TestConnectWindow.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/workbenches/Workbenches.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/login/LogInWindow.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/platform/AppReviewMgr.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/platform/NotificationSystem.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Live<TestConnectWindow> TestConnectWindow::Show(Live<BattleStage> battleStage) {
  // A login window that is still open is enough to refuse, so a second call returns null even
  // after a failed sign-in.
  if (LogInWindow::instance) return nullptr;
  auto mode = battleStage ? battleStage->sceneParam() : nullptr;
  if (mode && mode->battleType() == BattleType::Test) return nullptr;
  auto& node = create("TestConnectWindow");
  keepAcrossScenes(node);
  node.add<EventSystem>();  // lets message windows receive touches in scenes without an EventSystem
  inst = node.add<TestConnectWindow>();
  inst->Init(battleStage);
  return inst;
}

bool TestConnectWindow::CheckReconnectable() {
  // Needs the team in the session as well as the one selected in LoginModule. Neither depends on
  // this window, so the answer can be true after Release.
  return Session::HasInstance() && Session::teamId() != 0 && LoginModule::Instance &&
         LoginModule::Instance->selectedTeamInfo();
}

Routine TestConnectWindow::InitializeModules() {
  co_await Workbenches::startModules({
      &ModuleManager::AddModule<VersionCheckModule>,
      &ModuleManager::AddModule<ErrorReportModule>,
      &ModuleManager::AddModule<AssetBundleModule>,
      &ModuleManager::AddModule<LocalData>,
      &ModuleManager::AddModule<LocalStringMgr>,
      &ModuleManager::AddModule<SoundPlayer>,
      &ModuleManager::AddModule<LoginModule>,
      &ModuleManager::AddModule<WebPlatformClient>,
      &ModuleManager::AddModule<AdModuleMgr>,
      &ModuleManager::AddModule<AppReviewMgr>,
  });
  // Stops before the download, as AssetBundleModule may be missing after an error.
  if (ModuleManager::HasError()) co_return;
  co_await AssetBundleModule::Instance->DownloadAssetBundles();
  co_await ModuleManager::AddDefaultModules();
  co_await Workbenches::startModules({&ModuleManager::AddModule<NotificationSystem>});
}

// --- signing in and entering the field

Routine TestConnectWindow::open() {
  ModuleManager::SetModuleEventHandler(*this);
  co_await InitializeModules();
  if (!VersionCheckModule::Instance || !VersionCheckModule::Instance->Initialized()) co_return;
  auto cover = ResourceLoadHelper::LoadByPath("ui/LoginWindow", true, nullptr);
  if (!cover) co_return;
  keepAcrossScenes(*cover);
  auto& rect = Rect::of(*cover);
  rect.setPivot({0, 0});
  rect.fill();
  loginWindow = cover->get<LogInWindow>();
  loginWindow->Show();
  // Registered before signIn, so that the first step can already report its status and errors to
  // this window.
  LoginModule::Instance->RegisterEventHandler(*this);
  signIn();
}

static void showSignInError() { MessageWindow::ShowOk("platformserver failed"); }

void TestConnectWindow::signIn() {
  auto step = make<LoginProcess::LogInToPlatformServer>(false);
  step->accountType = int(AccountType::Guest);
  step->accountId = GameClient::deviceId();
  step->idToken = Text("");
  step->guestKey = LoginModule::Instance->getGuestKey();
  // Success leads on to the next link of the chain; failure only shows a message and leaves the
  // window open.
  step->platformLoginSuccess = {*this, &TestConnectWindow::SelectGameServer};
  step->platformLoginFail = [](ILoginProcess::LoginErrorType, const Text&) { showSignInError(); };
  LoginModule::Instance->Process({step});
}

void TestConnectWindow::SelectGameServer() {
  if (isDestroyed()) return;
  auto user = LoginModule::Instance->user();
  if (user->gameServerList.isEmpty()) return showSignInError();
  int chosen = user->selectedGameServerIdx();
  // The selected index may name a server that isn't in the list; then the first one is taken.
  // There is a first one, since an empty list has returned above.
  if (!user->gameServerList.any([&](auto& server) { return server->idx == chosen; }))
    chosen = user->gameServerList.first()->idx;
  auto characters = make<LoginProcess::GetTeamList>();
  characters->onCompleted = {*this, &TestConnectWindow::SelectTeam};
  // The three steps are handed over together, and only the last has a callback that leads on,
  // because SelectTeam needs the team list.
  LoginModule::Instance->Process({make<LoginProcess::SelectGameServer>(chosen, Callback<int>()),
                                  make<LoginProcess::LogInToGameServer>(), characters});
}

void TestConnectWindow::SelectTeam() {
  if (isDestroyed()) return;
  auto last = LoginModule::Instance->teamList()->lastLoggedInTeam();
  if (!last) {
    // The window would survive the change of scene, and its cover would lie over the create
    // screen.
    Release();
    return SceneLoader::instance().Load(SceneType::CreateScene);
  }
  auto character = make<LoginProcess::SelectTeam>(last->teamId);
  character->onCompleted = {*this, &TestConnectWindow::OnConnectCompleted};
  LoginModule::Instance->Process({character});
}

void TestConnectWindow::OnConnectCompleted() {
  if (isDestroyed()) return;
  auto chosen = LoginModule::Instance->selectedTeamInfo();
  Session::instance->setTeamInfo(chosen->teamInfo, chosen->eventUserInfo, chosen->guildJoinState, chosen->friends,
                                 chosen->userPurchases);
  auto entry = make<LoginProcess::EnterBattleState>();
  // The reply may come after the window has been destroyed; self is null then, and InitTest isn't
  // started.
  entry->onCompleted = [self = Live(*this)] {
    if (self) self->start(self->InitTest());
  };
  LoginModule::Instance->Process({entry});
}

Routine TestConnectWindow::InitTest() {
  if (battleStage) {
    auto fieldId = battleStage->fieldId;
    auto field = Data::row<FieldTable>(fieldId);
    auto mode = battleStage->sceneParam();
    // A stage without parameters gets them from the type of its field. If there is no such field
    // either, mode stays null and the wait below ends at once.
    if (!mode && field) mode = BattleController::createSceneParam(field->type, battleStage->node());
    bool begun = false;
    // Listens before initTest is called, since the battle may begin while that is still being
    // awaited. begins has to live until the wait below is over.
    auto begins =
        GameClient::Instance()->packets<BattleStateNotifyToClient::Result>().listen([&](auto&) { begun = true; });
    if (mode) co_await mode->initTest(fieldId);
    // The battle begins some time after the reply, or not at all if the server has refused.
    constexpr double timeout = 5;
    double end = frameTime.sinceStart + timeout;
    co_await until([&] { return begun || !mode || mode->wasRefused() || frameTime.sinceStart > end; });
    if (mode && !begun) {
      // Waits for the previous field, since a scene change would close the message.
      co_await until([] { return WorldProxy::getHero(); });
      MessageWindow::ShowOk("toasts", "globalfield_enter_failed");
    } else if (WorldProxy::getFieldId() != fieldId) {
      // Needed only if the player isn't in this field already.
      SceneLoader::instance().LoadBattle(fieldId);
    }
  }
  Release();
}

void TestConnectWindow::Release() {
  // The handlers go first, so that LoginModule doesn't call a window that is being destroyed. The
  // cover is a node of its own and needs its own destroy.
  ModuleManager::SetEventHandler(nullptr);
  if (LoginModule::Instance) LoginModule::Instance->UnregisterEventHandler(*this);
  if (loginWindow) destroy(loginWindow->node());
  destroy(node());
}

// --- callbacks

void TestConnectWindow::OnProcessStatus(const Text& message) {
  if (loginWindow) loginWindow->tmp_msg->setText(message);
}

bool TestConnectWindow::OnProcessError(ILoginProcess::LoginErrorType, const Text& err, const Text& errArg) {
  if (err == "platformserver.failed") return true;  // already reported by platformLoginFail
  // Runs when the message is closed. The window may be gone by then, but the login scene is loaded
  // in either case.
  MessageWindowCallback leave = [self = Live(*this)](MessageWindowResultType) {
    if (self) self->Release();  // otherwise its window would cover the login scene
    SceneLoader::instance().Load(SceneType::LoginScene);
  };
  MessageWindow::ShowOk("errormsgs", err, leave, {errArg});
  return true;
}

// Also logs the error, since there may be no screen yet.
void TestConnectWindow::OnError(const Text& error, ErrorNextAction) {
  Logger::error(error);
  MessageWindow::ShowOk("errormsgs", error);
}

}  // namespace Kelvo
