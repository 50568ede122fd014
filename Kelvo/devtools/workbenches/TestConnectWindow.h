#pragma once
#include "Kelvo/login/LoginModule.h"

namespace Kelvo {

class BattleStage;
class LogInWindow;

// The short way into a field: signs in as a guest and takes the character that was played last, without a screen in
// between. The rules of the field's mode may prepare the start.
class TestConnectWindow : public Component, public LoginModule::IHandler, public IModuleEventHandler {
 public:
  static inline Live<TestConnectWindow> inst;  // the latest
  Live<BattleStage> battleStage;
  Live<LogInWindow> loginWindow;  // shows how far it is

  // None when somebody signs in already, or the stage needs no server.
  static Live<TestConnectWindow> Show(Live<BattleStage> battleStage);
  void Init(Live<BattleStage> stage) { battleStage = stage; }
  static bool CheckReconnectable();
  static Routine InitializeModules();  // all of the game, with its archives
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
