#pragma once
#include <optional>

#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/login/LoginProcessBase.h"
#include "Kelvo/login/LoginStep.h"

namespace Kelvo {

// Runs the steps of the sign-in, from the account to a character in a field.
class LoginModule : public Module<LoginModule>, public IReceiveFilter {
 public:
  struct IHandler {
    virtual ~IHandler() = default;
    virtual void OnProcessStateChanged(bool processing) = 0;
    // Returns true if it has shown the error.
    virtual bool OnProcessError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg) = 0;
    virtual void OnProcessStatus(const Text& message) = 0;
  };

  void Process(List<Ref<ILoginProcess>> processes);  // replaces the steps that are still waiting
  bool isProcessing() const { return bool(processing_); }
  void RegisterEventHandler(Live<IHandler> handler) { eventHandlers_.add(handler); }
  void UnregisterEventHandler(Live<IHandler> handler) { eventHandlers_.remove(handler); }

  // Results of the steps, or null before the first success. A new sign-in replaces them one after another.
  Ref<LoginStep::PlatformSvr> platformSvr() const { return step<LoginStep::PlatformSvr>(); }
  Ref<LoginStep::User> user() const { return step<LoginStep::User>(); }
  Ref<LoginStep::SelectedGameServer> selectedGameSvr() const { return step<LoginStep::SelectedGameServer>(); }
  Ref<LoginStep::GameServerAuth> gameServerAuth() const { return step<LoginStep::GameServerAuth>(); }
  Ref<LoginStep::TeamList> teamList() const { return step<LoginStep::TeamList>(); }
  Ref<LoginStep::SelectedTeamInfo> selectedTeamInfo() const { return step<LoginStep::SelectedTeamInfo>(); }
  Ref<LoginStep::BattleStateInfo> battleStateInfo() const { return step<LoginStep::BattleStateInfo>(); }
  Ref<LoginStep> GetStep(LoginStep::StepIdx idx) const { return steps_.get(int(idx)); }
  void SetStep(Ref<LoginStep> step);

  // Cancels waiting for a server. The callback runs when the login server has removed the player from its waiting line.
  // Does nothing once a server has been selected.
  void CancelServerSelectProcess(Callback<> afterCallback);
  void ClearCancelProcess();
  bool IsCancelLoginProcess() const { return isCancelServerSelect_; }
  void CloseConnections();
  Routine ConnectToGlobalServer(Text address);
  void SetLastLoginTeam(uint64_t teamId);
  Secret<Text> getGuestKey();  // signs a guest in on this device
  void removeGuestKey();       // the guest's data belongs to another account now

  Live<GameClient> loginClient, gameClient;
  void TestDisconnected();  // replaces the game client by a new one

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
  // If there is a `process`, the routine ends without an error once that is no longer the current step.
  Routine Connect(Live<GameClient> client, bool globalServer, Text address, Ref<ILoginProcess> process);
  Live<GameClient> clientOf(const ILoginProcess& process) const;
  Text addressOf(const ILoginProcess& process) const;
  void onError(ILoginProcess::LoginErrorType type, const Text& err, const Text& errArg);

  List<Ref<LoginStep>> steps_ = empty;
  List<Ref<ILoginProcess>> queue_ = empty;
  Ref<ILoginProcess> processing_;
  float secondsSinceMessage_ = 0;   // seconds since the last message
  std::optional<int> secondsLeft_;  // until the current step is repeated
  bool triedReconnect_ = false;     // has reconnected after failing to enter a field; reset once one is entered
  bool reconnecting_ = false;
  bool isCancelServerSelect_ = false;
  List<Live<IHandler>> eventHandlers_ = empty;
};

}  // namespace Kelvo
