#pragma once
#include "engine/play/Sound.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Scene.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/login/LoginModule.h"

namespace engine {
class SignIn;
}

namespace Kelvo {

class FindMyCharacterWindow;
class LogInWindow;
class LoginMessageWindow;
class PatchWindow;
class SelectServerWindow;
class TabMenu;

// The first screen. It runs the version check, the patch, the sign-in and the selection of a server, and shows their
// errors.
class LoginScene : public UnifiedSceneBase, public LoginModule::IHandler, public IModuleEventHandler {
 public:
  ENUM(LoginUIState, None, LoginUI, Platform, Connecting, SelectLogin);

  Live<LoginMessageWindow> messageWnd;
  Live<PatchWindow> patchWindow;
  Live<LogInWindow> loginWindow;
  Live<SelectServerWindow> selectServerWnd;
  Live<FindMyCharacterWindow> findMyCharacterWnd;
  Live<Button> Btn_ShowGameServerList, Btn_SelectGameServer, Btn_CancelSelectGameServer, Btn_ShowMyChrList;
  Live<Label> selectServerMsg, selectedGameServerName, tmp_waitingOrder, tmp_status, clientVersionText, tmp_serverStack;
  Live<Node> waiting, objAdultMark, loginAnimationPivot;
  Live<TabMenu> bgm1, bgm2;  // two versions of the same switch
  Live<Button> Btn_TestChangeServer, Btn_TestChangeServer2;
  Text loginAnimationPath = "", loginAnimationPath2 = "";  // the second path is for STAGE5 and STAGE7
  List<Asset<SoundClip>> patchBgms = empty;                // played one after another; the last one is repeated
  bool testShowStory = false;
  Live<Node> parentSelectLogins, parentPlatformUIs, parentLoginUIs, parentConnectUIs;  // only one of them is active
  Live<Button> Btn_SelectLogin, Btn_PlatformGuest, Btn_PlatformGoogle, Btn_PlatformFB, Btn_PlatformApple,
      Btn_PlatformLogout;
  Live<Button> Btn_ShowMappingDisplay, Btn_ShowMappingLink;
  // Icons for the type of the signed-in account.
  Live<Node> imgPlatformFB, imgPlatformGoogle, imgPlatformApple, imgPlatformGuest;
  FIELDS(messageWnd, patchWindow, loginWindow, selectServerWnd, findMyCharacterWnd, Btn_ShowGameServerList,
         Btn_SelectGameServer, Btn_CancelSelectGameServer, Btn_ShowMyChrList, selectServerMsg, selectedGameServerName,
         tmp_waitingOrder, tmp_status, clientVersionText, tmp_serverStack, waiting, objAdultMark, loginAnimationPivot,
         bgm1, bgm2, Btn_TestChangeServer, Btn_TestChangeServer2, loginAnimationPath, loginAnimationPath2, patchBgms,
         testShowStory, parentSelectLogins, parentPlatformUIs, parentLoginUIs, parentConnectUIs, Btn_SelectLogin,
         Btn_PlatformGuest, Btn_PlatformGoogle, Btn_PlatformFB, Btn_PlatformApple, Btn_PlatformLogout,
         Btn_ShowMappingDisplay, Btn_ShowMappingLink, imgPlatformFB, imgPlatformGoogle, imgPlatformApple,
         imgPlatformGuest)

  static Live<LoginScene> instance() { return find<LoginScene>(); }  // null in other scenes
  // Key of "errormsgs": why the player has returned here. It is shown once signing in is possible.
  static inline Text& reason = resetAtStart();
  bool bgmOn() const;
  void setBgmOn(bool on);
  void RefreshBgm();
  void resetPlayBgmTrack();
  void OnGameServerSelected(int gameServerIdx);
  void OnWaitingOrder(int waitingOrder);  // negative if the place is unknown
  void MoveToNextScene();

  // --- signing in

  void startPlatformLogin();  // with the account type of the last sign-in
  void refreshPlatformBtns();
  void processPlatformLoginSuccess();
  void processPlatformLoginFail(ILoginProcess::LoginErrorType, const Text&) { resetSignIn(); }
  void processLogout();
  void ShowLoginMappingKeyPopUpIfNeeded(int platformLoginType);
  void DoShowMappingPopUP();
  void refreshParentUI(LoginUIState state);

  SceneType sceneType() const override { return SceneType::LoginScene; }
  Routine onPreLoad(Callback<> postloadCallback) override;
  void onPostLoad() override {}
  void onLeave(SceneType next) override;
  void onWake() override;
  void onBegin() override;
  void onFrame() override;

  void OnProcessStateChanged(bool processing) override;
  bool OnProcessError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg) override;
  void OnProcessStatus(const Text& message) override;

  void OnPreload(ModuleBase& module) override;
  void OnLoadStep(ModuleBase& module, const Text& step, float progress, float curRate, float speed) override;
  void OnPostload(ModuleBase& module) override;
  void OnLog(const Text& line) override;
  void OnError(const Text& error, ErrorNextAction next) override;
  void OnNotice(const Text& message) override;

 private:
  Routine begin();
  Routine StartLogIn();
  Routine DetermineDownloadVoice();
  Routine showConsent();
  Routine ChangeServerStack();
  void showVersion();
  void showLoginAnimation();
  void refreshServerStack();
  void OnTestChangeServer();
  void OnToggleBgm(TabMenu& tab);
  void OnSelectGameServer();
  void OnCancelSelectGameServer();
  Routine afterCancel();
  void OnShowGameServerList();
  void showServerName(int gameServerIdx);

  void initPlatformSystem();
  void signIn(int accountType);
  Routine signInWith(Ref<engine::SignIn> partner, int accountType);
  void signInWithApple();
  void openApplePage();
  void OnAppleAnswer(Text message);
  void logInToPlatform(int accountType, const Secret<Text>& accountId, const Secret<Text>& idToken);
  void resetSignIn();

  TestClick testChangeServerClick_{3, 1};
  Handle signingIn_;
};

}  // namespace Kelvo
