#pragma once
#include "Kelvo/login/LoginModule.h"

namespace Kelvo {

class LogInWindow;

// Brings a player back whose connection was lost, behind the cover of the game and without a question: the same road as
// signing in, to the same character.
class ReconnectWindow : public Component, public LoginModule::IHandler {
 public:
  static bool Show();  // whether it opened
  static bool CheckReconnectable();
  static void Abandon();  // the player begins anew; nothing when none is open

  void Init(LogInWindow& window, uint64_t teamId);
  void Release();

  void OnProcessStateChanged(bool) override {}
  bool OnProcessError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg) override;
  void OnProcessStatus(const Text& message) override;

  void onBegin() override;
  void onFrame() override;

 private:
  static inline Live<ReconnectWindow> instance_;
  Routine begin();
  void SelectGameServer();
  void OnReconnected();
  void giveUp();

  Live<LogInWindow> loginWindow_;
  uint64_t teamId_ = 0;
  Callback<> tellFailure_;  // until the player has read it
};

}  // namespace Kelvo
