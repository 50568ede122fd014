#pragma once
#include "Kelvo/login/LoginModule.h"

namespace Kelvo {

class BattleStage;
class LogInWindow;

// Opens a field without the usual screens: signs in as a guest and selects the last played character. The
// BattleSceneParam of the field may prepare the start.
class TestConnectWindow : public Component, public LoginModule::IHandler, public IModuleEventHandler {
 public:
  static inline Live<TestConnectWindow> inst;  // the last one created
  Live<BattleStage> battleStage;
  Live<LogInWindow> loginWindow;  // shows the progress

  // Returns null if the player is already signing in, or the stage needs no server.
  static Live<TestConnectWindow> Show(Live<BattleStage> battleStage);
  void Init(Live<BattleStage> stage) { battleStage = stage; }
  static bool CheckReconnectable();
  static Routine InitializeModules();  // starts all modules of the game, and downloads its archives
  void SelectGameServer();
  void SelectTeam();
  void OnConnectCompleted();
  Routine InitTest();
  void Release();

  void OnProcessStateChanged(bool) override {}
  bool OnProcessError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg) override;
  void OnProcessStatus(const Text& message) override;
  void OnError(const Text& error, ErrorNextAction next) override;

  void onBegin() override { start(open()); }

 private:
  Routine open();
  void signIn();
};

}  // namespace Kelvo
