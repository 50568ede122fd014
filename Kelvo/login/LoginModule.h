#pragma once
#include <optional>

#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/login/LoginProcessBase.h"
#include "Kelvo/login/LoginStep.h"

namespace Kelvo {

// Takes an account to a character in the world, step by step.
class LoginModule : public Module<LoginModule>, public IReceiveFilter {
 public:
  struct IHandler {
    virtual ~IHandler() = default;
    virtual void OnProcessStateChanged(bool processing) = 0;
    // True when it has shown the error.
    virtual bool OnProcessError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg) = 0;
    virtual void OnProcessStatus(const Text& message) = 0;
  };

  void Process(List<Ref<ILoginProcess>> processes);  // in place of what still waits
  bool isProcessing() const { return bool(processing_); }
  void RegisterEventHandler(Live<IHandler> handler) { eventHandlers_.add(handler); }
  void UnregisterEventHandler(Live<IHandler> handler) { eventHandlers_.remove(handler); }

  // None as long as the step wasn't reached. A new sign-in overwrites one after the other.
  Ref<LoginStep::PlatformSvr> platformSvr() const { return step<LoginStep::PlatformSvr>(); }
  Ref<LoginStep::User> user() const { return step<LoginStep::User>(); }
  Ref<LoginStep::SelectedGameServer> selectedGameSvr() const { return step<LoginStep::SelectedGameServer>(); }
  Ref<LoginStep::GameServerAuth> gameServerAuth() const { return step<LoginStep::GameServerAuth>(); }
  Ref<LoginStep::TeamList> teamList() const { return step<LoginStep::TeamList>(); }
  Ref<LoginStep::SelectedTeamInfo> selectedTeamInfo() const { return step<LoginStep::SelectedTeamInfo>(); }
  Ref<LoginStep::BattleStateInfo> battleStateInfo() const { return step<LoginStep::BattleStateInfo>(); }
  Ref<LoginStep> GetStep(LoginStep::StepIdx idx) const { return steps_.get(int(idx)); }
  void SetStep(Ref<LoginStep> step);

  // The callback runs when the login server has taken the player out of its line. It's too late once a server is
  // chosen.
  void CancelServerSelectProcess(Callback<> afterCallback);
  void ClearCancelProcess();
  bool IsCancelLoginProcess() const { return isCancelServerSelect_; }
  void CloseConnections();
  Routine ConnectToGlobalServer(Text address);
  void SetLastLoginTeam(uint64_t teamId);
  Secret<Text> getGuestKey();  // signs a guest in again on this device
  void forgetGuestKey();       // his things belong to another account now

  Live<GameClient> loginClient, gameClient;
  void TestDisconnected();  // a new game client in place of the old

  Routine Init() override;
  void OnDisconnected(GameClient& client, Network& network) override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onFrame() override;

 private:
  template <class T>
  Ref<T> step() const {
    auto found = GetStep(T::idx);
    return found ? Ref<T>(&dynamic_cast<T&>(*found)) : nullptr;
  }
  GameClient& addClient();
  void doNextProcess();
  void runProcess(const Ref<ILoginProcess>& process);
  void giveUp();
  void tryAgain(const Ref<ILoginProcess>& process);
  Routine connectAndRun(Live<GameClient> client, Ref<ILoginProcess> process);
  Routine reconnectAndRun(Ref<ILoginProcess> process);
  // For a process it ends without a word once that one isn't current any more.
  Routine Connect(Live<GameClient> client, bool globalServer, Text address, Ref<ILoginProcess> process);
  Live<GameClient> clientOf(const ILoginProcess& process) const;
  Text addressOf(const ILoginProcess& process) const;
  void onError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg);

  List<Ref<LoginStep>> steps_ = empty;
  List<Ref<ILoginProcess>> queue_ = empty;
  Ref<ILoginProcess> processing_;
  float silence_ = 0;               // seconds
  std::optional<int> secondsLeft_;  // until the current one runs again
  bool cameBack_ = false;           // because a field couldn't be entered; until one is
  bool reconnecting_ = false;
  bool isCancelServerSelect_ = false;
  List<Live<IHandler>> eventHandlers_ = empty;
};

}  // namespace Kelvo
