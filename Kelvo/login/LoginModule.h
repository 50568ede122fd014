#pragma once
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
  void RegisterEventHandler(Live<IHandler> handler);
  void UnregisterEventHandler(Live<IHandler> handler);

  // None as long as the step wasn't reached.
  Ref<LoginStep::PlatformSvr> platformSvr() const {
    return step<LoginStep::PlatformSvr>(LoginStep::StepIdx::PlatformSvr);
  }
  Ref<LoginStep::User> user() const { return step<LoginStep::User>(LoginStep::StepIdx::User); }
  Ref<LoginStep::SelectedGameServer> selectedGameSvr() const {
    return step<LoginStep::SelectedGameServer>(LoginStep::StepIdx::SelectedGameServer);
  }
  Ref<LoginStep::GameServerAuth> gameServerAuth() const {
    return step<LoginStep::GameServerAuth>(LoginStep::StepIdx::GameServerAuth);
  }
  Ref<LoginStep::TeamList> teamList() const { return step<LoginStep::TeamList>(LoginStep::StepIdx::TeamList); }
  Ref<LoginStep::SelectedTeamInfo> selectedTeamInfo() const {
    return step<LoginStep::SelectedTeamInfo>(LoginStep::StepIdx::SelectedTeamInfo);
  }
  Ref<LoginStep::BattleStateInfo> battleStateInfo() const {
    return step<LoginStep::BattleStateInfo>(LoginStep::StepIdx::BattleStateInfo);
  }
  Ref<LoginStep> GetStep(LoginStep::StepIdx idx) const;
  void SetStep(Ref<LoginStep> step);

  void CancelServerSelectProcess(Callback<> afterCallback);
  void ClearCancelProcess();
  bool IsCancelLoginProcess() const;
  void CloseConnections();
  Routine ConnectToGlobalServer(Text address);
  void SetLastLoginTeam(uint64_t teamId);
  Secret<Text> getGuestKey();

  Live<GameClient> loginClient, gameClient;

  Routine Init() override;
  void OnDisconnected(GameClient& client, Network& network) override;
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  template <class T>
  Ref<T> step(LoginStep::StepIdx idx) const {
    auto found = GetStep(idx);
    return found ? Ref<T>(&dynamic_cast<T&>(*found)) : nullptr;
  }
};

}  // namespace Kelvo
