#pragma once
#include "Kelvo/login/LoginModule.h"

namespace Kelvo {

class LogInWindow;

// Reconnects the player after a lost connection, behind the title screen and without a question. It signs in again with
// the same character.
class ReconnectWindow : public Component, public LoginModule::IHandler {
 public:
  static bool Show();  // returns whether the window was opened
  static bool CheckReconnectable();
  static bool isOpen() { return bool(instance_); }
  static void Abandon();  // closes an open window when the player starts a new session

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
  Callback<> showError_;  // shows the error again; set until the player has confirmed it
};

}  // namespace Kelvo
