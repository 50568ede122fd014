/*
 * Takes the player from the title screen to the choice or creation of a character. onWake() sets
 * up buttons and modules; onBegin() starts a routine that checks the version, loads data and
 * texts, patches the archives and only then shows the login window. Choosing a server queues three
 * sign-in steps in LoginModule, and the last of them leads to MoveToNextScene(). Progress of
 * modules goes to the patch window, while errors open a message that may reload this scene or
 * quit. The server buttons depend on the user in LoginModule, which is empty before the sign-in.
 */
#include "Kelvo/login/LoginScene.h"

#include "engine/platform/Device.h"
#include "engine/platform/Input.h"
#include "engine/platform/Services.h"
#include "engine/Settings.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/devtools/TestSelectWindow.h"
#include "Kelvo/effects/sound/AudioListenerManager.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/effects/sound/Soundtrack.h"
#include "Kelvo/login/EulaWindow.h"
#include "Kelvo/login/FindMyCharacterWindow.h"
#include "Kelvo/login/LoginMessageWindow.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/login/LogInWindow.h"
#include "Kelvo/login/PatchWindow.h"
#include "Kelvo/login/SelectServerWindow.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/platform/AppReviewMgr.h"
#include "Kelvo/platform/DeviceUtil.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/platform/KelvoWebWindow.h"
#include "Kelvo/platform/NotificationSystem.h"
#include "Kelvo/ui/game/SystemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/Toast.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(LoginScene)

using SceneHelper::setActive;

static constexpr std::string_view bgmSetting = "loginbgm";
static constexpr auto introTrack = "Intro";

static void log(std::string_view line) { MYLOG::Log("Login", line); }

// Creates a hidden window, which other screens open by its static instance.
template <class T>
static void createHidden(const char* path) {
  // The window outlives the scene, so a later visit finds the static instance and must not create
  // a second one.
  if (T::instance) return;
  auto node = ResourceLoadHelper::LoadByPath(path, true, nullptr);
  if (!node) return;
  keepAcrossScenes(*node);
  node->setActive(false);
}

Routine LoginScene::onPreLoad(Callback<>) { co_await nextFrame(); }

void LoginScene::onLeave(SceneType next) {
  // Counterpart of the registration in begin(). LoginModule can outlive this scene and must not
  // keep a handler that is gone.
  if (LoginModule::Instance) LoginModule::Instance->UnregisterEventHandler(*this);
  if (KelvoWebWindow::instance) KelvoWebWindow::instance->Close();
  UnifiedSceneBase::onLeave(next);
}

void LoginScene::onWake() {
  if (tmp_status) tmp_status->setText("");
  setActive(waiting, false);
  // Without a saved setting the default of 1 turns the music on.
  setBgmOn(settings().get(bgmSetting, 1) != 0);
  for (auto& tab : {bgm1, bgm2})
    if (tab) tab->callback.add(*this, &LoginScene::OnToggleBgm);
  showVersion();
  for (auto& button : {Btn_TestChangeServer, Btn_TestChangeServer2})
    GUIHelper::AddButtonHandler(button, *this, &LoginScene::OnTestChangeServer);
  refreshServerStack();
  application().keepScreenOn = true;

  ModuleManager::AddModule<AudioListenerManager>();
  ModuleManager::AddModule<SoundPlayer>();
  ModuleManager::AddModule<OptionManager>();
  ModuleManager::AddModule<WebPlatformClient>();
  ModuleManager::AddModule<LoginModule>();
  ModuleManager::AddModule<AdModuleMgr>();
  ModuleManager::AddModule<AppReviewMgr>();
  createHidden<KelvoWebWindow>("ui/KelvoWebWindow");
  createHidden<TestSelectWindow>("ui/TestSelectWindow");

  GUIHelper::AddButtonHandler(Btn_CancelSelectGameServer, *this, &LoginScene::OnCancelSelectGameServer);
  GUIHelper::AddButtonHandler(Btn_SelectGameServer, *this, &LoginScene::OnSelectGameServer);
  GUIHelper::AddButtonHandler(Btn_ShowGameServerList, *this, &LoginScene::OnShowGameServerList);
  // Looks up the user at the click, because there may be none yet when the button is registered.
  GUIHelper::AddButtonHandler(Btn_ShowMyChrList, *this, [](LoginScene& self) {
    auto user = LoginModule::Instance->user();
    if (user && self.findMyCharacterWnd)
      self.findMyCharacterWnd->Show(user->characterList, user->gameServerList,
                                    {self, &LoginScene::OnGameServerSelected});
  });
  initPlatformSystem();
  setActive(patchWindow->objDownInfo, false);
  setActive(patchWindow->patchGauge, false);
}

// --- start sequence

void LoginScene::onBegin() { start(begin()); }

Routine LoginScene::begin() {
  ModuleManager::SetModuleEventHandler(*this);
  // An error left from an earlier visit would make StartLogIn() give up at its HasError() check.
  ModuleManager::ClearError();
  ModuleManager::ReleaseModule<VersionCheckModule>();  // checks again on each visit
  application().frameRate = 30;
  // Stays hidden until StartLogIn() has seen the patch completed.
  setActive(loginWindow, false);
  setActive(objAdultMark, false);
  // An earlier error may have kept this module from being added.
  if (auto adding = ModuleManager::AddModule<LoginModule>()) co_await adding;
  LoginModule::Instance->CloseConnections();  // a new sign-in needs a new connection
  LoginModule::Instance->RegisterEventHandler(*this);
  // The track is registered by name, so it is only built if no earlier visit has left one.
  if (!patchBgms.isEmpty() && !Soundtrack::Get(introTrack)) {
    List<Ref<SoundClip>> clips = empty;
    for (auto& clip : patchBgms) clips.add(clip);  // the archive with all music is only downloaded with the patch
    Soundtrack::PlaySoundTrack(introTrack, clips, false);
    if (auto track = Soundtrack::Get(introTrack)) {
      track->lastClipLoop = true;
      track->Stop();  // the first piece plays to its end; the track begins again after the patch
    }
  }
  RefreshBgm();
  co_await nextFrame();
  setSceneLoaded();
  services().crashes->start();
  co_await StartLogIn();
}

template <class T>
static Routine add() {
  // If AddModule() returns nothing to wait for, one frame passes anyway, so the screen can be
  // drawn between two modules.
  if (auto adding = ModuleManager::AddModule<T>())
    co_await adding;
  else
    co_await nextFrame();
}

// The version check comes first because later stages use its server group and its list of
// archives. Each early co_return leaves the login window hidden, as begin() has set it.
Routine LoginScene::StartLogIn() {
  setActive(patchWindow, true);
  setActive(patchWindow->objDownInfo, true);
  co_await add<VersionCheckModule>();
  // Repeats the call from onWake(), so that the label, the crash reports and the log get the
  // version known after the check.
  showVersion();
  if (!VersionCheckModule::Instance || !VersionCheckModule::Instance->Initialized()) co_return;
  co_await add<ErrorReportModule>();
  co_await add<AssetBundleModule>();
  if (AssetBundleModule::Instance && AssetBundleModule::Instance->isOutdated()) {
    OnError("newdata", ErrorNextAction::QuitApp);  // opened archives would still be the old ones
    co_return;
  }
  co_await add<LocalData>();
  co_await add<LocalStringMgr>();
  refreshServerStack();  // localized now
  co_await add<NotificationSystem>();
  // Catches what went wrong in the modules added since begin() cleared the errors. The patch must
  // not start without them.
  if (ModuleManager::HasError()) co_return;
  // This group is never asked about voices: 0 is neither -1, which brings up the question, nor 1,
  // which stands for a yes.
  if (VersionCheckModule::serverGroup() == "REVIEW")
    ClientSaveData::DownloadVoice.set(0);
  else
    co_await DetermineDownloadVoice();

  patchWindow->StartPatch(testShowStory);
  while (patchWindow && patchWindow->node().active()) co_await nextFrame();
  // The wait above ends whenever the patch window is closed or destroyed, so the patch may still
  // be incomplete here.
  if (!PatchWindow::IsCompleted()) co_return;
  if (patchWindow) destroy(patchWindow->node());
  showLoginAnimation();
  setActive(loginWindow, true);
  loginWindow->Show();
  auto stage = KelvoBuildSetting::runtimeStage();
  // Both ends of the range count. In these stages the consent window appears until it has been
  // confirmed once, and again if Shift is held.
  bool isForPlayers = stage >= BuildStage::STAGE3 && stage <= BuildStage::STAGE11;
  if (isForPlayers && (input().key(Key::Shift).held || !ClientSaveData::EULA.get())) co_await showConsent();
  startPlatformLogin();
  // Takes the reason out of its variable, so that the next pass through here does not show it
  // again.
  if (auto why = std::exchange(reason, {}); !why.isEmpty()) Toast::ShowMsg(Toast::Key("errormsgs", why));
}

// Also in logs and crash reports, so that support knows which program and data a player has.
void LoginScene::showVersion() {
  auto version = VersionCheckModule::appVersion();
  clientVersionText->setText(version);
  services().crashes->setKey("version", version);
  Logger::log("Version " + version);
}

Routine LoginScene::showConsent() {
  auto window = EulaWindow::Show();
  while (window) co_await nextFrame();
  ClientSaveData::EULA.set(true);
}

void LoginScene::showLoginAnimation() {
  auto stage = KelvoBuildSetting::currentSetting().buildStage;
  // Goes by the stage in the build setting, not by runtimeStage() as the other checks here do.
  // STAGE5 and STAGE7 take the second path, but fall back to the first if the second is empty.
  bool others = (stage == BuildStage::STAGE5 || stage == BuildStage::STAGE7) && !loginAnimationPath2.isEmpty();
  auto& path = others ? loginAnimationPath2 : loginAnimationPath;
  if (!path.isEmpty() && loginAnimationPivot)
    AssetLoader::Instance->LoadUI(ResourcePath(path), loginAnimationPivot, false);
}

// Voices are a large optional download, so asks the player once.
Routine LoginScene::DetermineDownloadVoice() {
  List<Ref<AssetUrl>> voices = empty;
  Hash128 version;
  // Collects only voice archives that still have to be downloaded. If there are none, the player
  // is not asked at all.
  for (auto [name, url] : VersionCheckModule::Instance->assets())
    if (name.view().starts_with("voice") && url->ShouldBeDownloaded(version, false)) voices.add(url);
  if (voices.isEmpty()) co_return;
  // -1 means that no choice has been stored yet; with 0 or 1 the question is skipped.
  if (ClientSaveData::DownloadVoice.get() == -1) {
    auto size = PatchWindow::SizeSuffix(voices.sum(&AssetUrl::size), 1);
    messageWnd->ShowYesNo("confirm_to_download_voice",
                          [](bool yes) { OptionManager::options().downloadvoice.set(yes); }, {size});
    while (messageWnd->node().active()) co_await nextFrame();
  }
  // With 1 the voices remain ordinary archives of the patch. Otherwise each one is marked as
  // additional before StartPatch() runs, which is why this routine has to finish first.
  if (ClientSaveData::DownloadVoice.get() == 1) co_return;
  for (auto& url : voices) url->additional = true;
}

// --- servers

static Ref<LoginStep::User> user() { return LoginModule::Instance ? LoginModule::Instance->user() : nullptr; }

void LoginScene::OnSelectGameServer() {
  // The two buttons take turns: one is visible while a server can be chosen, the other while the
  // request runs. Without a cancel button the first one stays visible.
  if (Btn_CancelSelectGameServer) {
    log("clicked select gameserver button");
    setActive(Btn_SelectGameServer, false);
    setActive(Btn_CancelSelectGameServer, true);
    GUIHelper::SetInteractable(Btn_CancelSelectGameServer, true);
  }
  auto characters = make<LoginProcess::GetTeamList>();
  // Only the last step gets the callback. Its team list is already in LoginModule by then, and
  // MoveToNextScene() reads it there.
  characters->onCompleted = {*this, &LoginScene::MoveToNextScene};
  int server = user() ? user()->selectedGameServerIdx() : 0;
  // The order is fixed: the login server first grants the game server, perhaps after a waiting
  // line, then the player signs in there, and only that connection can deliver the teams.
  LoginModule::Instance->Process(
      {make<LoginProcess::SelectGameServer>(server, Callback<int>(*this, &LoginScene::OnWaitingOrder)),
       make<LoginProcess::LogInToGameServer>(), characters});
}

void LoginScene::OnCancelSelectGameServer() {
  log("clicked cancel serverselect button");
  // Disabled at once, so that a second click cannot ask for another cancellation while the first
  // is under way.
  GUIHelper::SetInteractable(Btn_CancelSelectGameServer, false);
  // The answer may arrive after the scene is gone, hence the live reference that is tested before
  // use.
  LoginModule::Instance->CancelServerSelectProcess([self = Live(*this)] {
    if (self) self->start(self->afterCancel());
  });
}

Routine LoginScene::afterCancel() {
  log("Canceled serverselect");
  LoginModule::Instance->ClearCancelProcess();
  // The cancel button stays visible but disabled for this second, so a new choice cannot follow
  // immediately.
  co_await seconds(1);
  OnProcessStateChanged(false);
  setActive(Btn_SelectGameServer, true);
  setActive(Btn_CancelSelectGameServer, false);
  setActive(waiting, false);
}

void LoginScene::OnShowGameServerList() {
  if (user()) selectServerWnd->Show(user()->gameServerList, {*this, &LoginScene::OnGameServerSelected});
}

// Both the server list and the character search end here. The index is kept in the user, where
// OnSelectGameServer() picks it up.
void LoginScene::OnGameServerSelected(int gameServerIdx) {
  showServerName(gameServerIdx);
  if (user()) user()->setSelectedGameServerIdx(gameServerIdx);
}

void LoginScene::showServerName(int gameServerIdx) {
  // A negative index means that no server is chosen; the prompt then replaces the name. Index 0 is
  // a valid server.
  bool chosen = gameServerIdx >= 0;
  setActive(selectServerMsg, !chosen);
  setActive(selectedGameServerName, chosen);
  if (!chosen) return;
  auto name = SystemDescTool::BuildServerName(gameServerIdx).str();
  // Outside LIVE the group is appended: a server called A in the group REVIEW is shown as
  // A-REVIEW.
  if (auto group = VersionCheckModule::serverGroup(); group != "LIVE") name += '-' + group.str();
  selectedGameServerName->setText(name);
}

void LoginScene::OnWaitingOrder(int waitingOrder) {
  setActive(waiting, true);
  if (!tmp_waitingOrder || !LocalStringMgr::Instance) return;
  // A negative place means that the position is unknown, so a general text appears; 12 would be
  // put into the numbered text.
  tmp_waitingOrder->setText(waitingOrder < 0 ? LocalStringMgr::getString("buttontxt", "waiting")
                                             : LocalStringMgr::getFormat("buttontxt", "waitingnum", {waitingOrder}));
}

void LoginScene::MoveToNextScene() {
  // begin() has set the frame rate to 30 for this scene; from here on the player's own option
  // applies.
  OptionManager::options().refreshRate.Apply();
  // Undoes the muting by RefreshBgm(), since the music switch of this screen must not silence the
  // scenes that follow.
  if (SoundPlayer::Instance) {
    SoundPlayer::Instance->MuteMusic(false);
    SoundPlayer::Instance->MuteSoundVoice(false);
  }
  // An account without a team goes straight to the creation of a character.
  bool any = LoginModule::Instance->teamList()->Count() > 0;
  SceneLoader::instance().Load(any ? SceneType::SelectScene : SceneType::CreateScene);
}

// --- events of modules

void LoginScene::OnPreload(ModuleBase& module) {
  if (patchWindow) patchWindow->OnPreload(module);
}
void LoginScene::OnLoadStep(ModuleBase& module, const Text& step, float progress, float curRate, float speed) {
  if (patchWindow) patchWindow->OnLoadStep(module, step, progress, curRate, speed);
}
void LoginScene::OnPostload(ModuleBase& module) {
  if (patchWindow) patchWindow->OnPostload(module);
}
void LoginScene::OnLog(const Text& line) {
  if (patchWindow) patchWindow->OnLog(line);
}

void LoginScene::OnError(const Text& error, ErrorNextAction next) {
  constexpr std::string_view download = "Assetbundle Download failed";  // followed by the name of the archive
  // Cuts off the archive name, because the text is looked up by the fixed part alone. The callback
  // keeps the full error for showing it again.
  auto key = error.view().starts_with(download) ? Text(download) : error;
  messageWnd->ShowError(key, [self = Live(*this), error, next](bool) {
    switch (next) {
      case ErrorNextAction::ReloadLoginScene:
        return SceneLoader::instance().Load(SceneType::LoginScene);
      case ErrorNextAction::GotoAppMarket:
        PlatformUtil::OpenUpdatePage();
        if (self) self->OnError(error, next);  // this version can no longer be used
        return;
      case ErrorNextAction::QuitApp:
        return AppHelper::Quit();
      case ErrorNextAction::None:
        return;
    }
  });
}

void LoginScene::OnNotice(const Text& message) { messageWnd->Show(message, nullptr); }

void LoginScene::OnProcessStateChanged(bool processing) {
  // Without a user these buttons stay disabled even if nothing is being processed.
  for (auto& button : {Btn_SelectGameServer, Btn_ShowGameServerList, Btn_ShowMyChrList, Btn_PlatformLogout})
    GUIHelper::SetInteractable(button, user() && !processing);
}

bool LoginScene::OnProcessError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg) {
  // An operation message carries its finished text in errArg and ends the program. Other errors
  // use err as the key, with errArg filled in, and start the login scene anew.
  if (type == ILoginProcess::LoginErrorType::OperationMsg)
    messageWnd->ShowErrorMsg(errArg, [](bool) { AppHelper::Quit(); });
  else
    messageWnd->ShowError(err, [](bool) { SceneLoader::instance().Load(SceneType::LoginScene); }, {errArg});
  return true;
}

void LoginScene::OnProcessStatus(const Text& message) {
  if (tmp_status) tmp_status->setText(message);
}

// --- music

bool LoginScene::bgmOn() const { return bgm1 && bgm1->selected(); }

void LoginScene::setBgmOn(bool on) {
  // Both tabs show the same setting, so they are always changed together.
  for (auto& tab : {bgm1, bgm2})
    if (tab) tab->setSelected(on);
}

void LoginScene::OnToggleBgm(TabMenu& tab) {
  // Inverts the state of the tab that was clicked and gives it to both, so it does not matter
  // which one was used.
  setBgmOn(!tab.selected());
  settings().set(bgmSetting, bgmOn() ? 1 : 0);
  settings().flush();
  RefreshBgm();
  // No further piece has started while the music was off.
  if (bgmOn() && SoundPlayer::Instance) SoundPlayer::Instance->continueSoundTrack();
}

void LoginScene::RefreshBgm() {
  if (!SoundPlayer::Instance) return;
  // Music and voices follow the one switch together. Muting does not stop the track, so switching
  // back needs no new start.
  SoundPlayer::Instance->MuteMusic(!bgmOn());
  SoundPlayer::Instance->MuteSoundVoice(!bgmOn());
}

void LoginScene::resetPlayBgmTrack() {
  // Does nothing if begin() had no pieces to build the track from.
  if (auto track = Soundtrack::Get(introTrack)) track->Play();
}

// --- server groups, for developers

void LoginScene::refreshServerStack() {
  bool shown = KelvoBuildSetting::runtimeStage() <= BuildStage::TOVAK;
  setActive(Btn_TestChangeServer, shown);
  setActive(Btn_TestChangeServer2, shown);
  auto group = VersionCheckModule::serverGroup_Test();
  // If no test group is set, the button shows a caption. onWake() calls this before the texts are
  // loaded, so StartLogIn() calls it again afterwards.
  if (group.isEmpty()) group = LocalStringMgr::getCaption("Change server group");
  if (tmp_serverStack) tmp_serverStack->setText(group);
}

void LoginScene::OnTestChangeServer() {
  if (testChangeServerClick_.click()) start(ChangeServerStack());
}

Routine LoginScene::ChangeServerStack() {
  co_await VersionCheckModule::Instance->ShowChangeServer();
  co_await VersionCheckModule::Instance->LoadServerStatus();
  // Comes last, so that the label shows the group that is set once the choice is over.
  refreshServerStack();
}

void LoginScene::onFrame() {
  if (!BackButtonHandler::IsBackButtonPressed()) return;
  // Clears the press first, so that it is handled once. It closes either the top layer or, if
  // there is none, the server and character windows.
  BackButtonHandler::setBackButtonPressed(false);
  if (Layer::closeTop()) return;
  setActive(selectServerWnd, false);
  setActive(findMyCharacterWnd, false);
}

}  // namespace Kelvo
