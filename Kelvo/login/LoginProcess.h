#pragma once
#include "Kelvo/login/LoginProcessBase.h"
#include "Kelvo/login/LoginStep.h"
#include "Kelvo/net/WebPlatformClient.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"

// The steps from an account to a place in the world. Each is made anew for every run of the road.
namespace Kelvo::LoginProcess {

// Asks the platform's web service who the player is, and then the login server by itself.
class LogInToPlatformServer : public LoginProcessBase<LoginStep::PlatformSvr> {
 public:
  // Setting: 1 while an account of a partner must be looked up before it signs in.
  static constexpr std::string_view checkRequired = "PlatformCheckReq";

  explicit LogInToPlatformServer(bool reconnecting) : reconnecting_(reconnecting) {}

  Callback<> platformLoginSuccess;  // the login server took him, too
  Callback<LoginErrorType, const Text&> platformLoginFail;
  int accountType = 0;
  Secret<Text> accountId, idToken, guestKey;

  ConnectionType connectionType() const override { return ConnectionType::None; }

 private:
  void doProcess(Live<GameClient> client) override;
  void signInLocally();
  void checkFirst();
  void OnPrecheck(PacketPlatformPrecheck& reply);
  void check(bool useGuestKey);
  void OnChecked(PacketPlatformLogin& reply);
  void rememberCheck(uint64_t userNid);
  void OnNetworkFailure(Text failure);
  void finish(uint64_t userNid, Secret<int64_t> otp);
  void OnLoginFail(LoginErrorType type, const Text& detail);
  void unlock();

  const bool reconnecting_;
  Ref<LockUI::LockState> lockUI_;
};

class LogInToLoginServer : public LoginProcessBase<LoginStep::User> {
 public:
  LogInToLoginServer(int accountType, uint64_t userNid, Secret<int64_t> platformOtp, bool reconnecting);
  ConnectionType connectionType() const override { return ConnectionType::LoginSvr; }

 private:
  void doProcess(Live<GameClient> client) override;
  void OnReply(Auth::Result& reply);

  const int accountType_;
  const uint64_t userNid_;
  Secret<int64_t> platformOtp_;
  const bool reconnecting_;
};

// The login server may have the player wait in line; each place is told.
class SelectGameServer : public LoginProcessBase<LoginStep::SelectedGameServer> {
 public:
  SelectGameServer(int gameServerIdx, Callback<int> onWaitingOrder)
      : gameServerIdx_(gameServerIdx), onWaitingOrder_(std::move(onWaitingOrder)) {}
  ConnectionType connectionType() const override { return ConnectionType::LoginSvr; }
  bool hasAsked() const { return bool(client_); }
  void CancelProcess(GameClient& client, Callback<> callback);
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  void doProcess(Live<GameClient> client) override;
  void OnResult(const KelvoBattleLib::SelectGameServer::Result& result);

  const int gameServerIdx_;
  Callback<int> onWaitingOrder_;
  Callback<> onCancelled_;
  Live<GameClient> client_;
};

class LogInToGameServer : public LoginProcessBase<LoginStep::GameServerAuth> {
 public:
  LogInToGameServer() { needReconnect_ = true; }
  ConnectionType connectionType() const override { return ConnectionType::GameSvr; }

 private:
  void doProcess(Live<GameClient> client) override;
  void OnReply(AuthToGameServer::Result& reply);
  Live<GameClient> client_;
};

class GetTeamList : public LoginProcessBase<LoginStep::TeamList> {
 public:
  ConnectionType connectionType() const override { return ConnectionType::GameSvr; }

 private:
  void doProcess(Live<GameClient> client) override;
  void OnReply(KelvoBattleLib::GetTeamList::Result& reply);
};

// The character's state comes in pieces ahead of the reply.
class SelectTeam : public LoginProcessBase<LoginStep::SelectedTeamInfo> {
 public:
  explicit SelectTeam(uint64_t teamId) : teamId_(teamId) {}
  ConnectionType connectionType() const override { return ConnectionType::GameSvr; }
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  void doProcess(Live<GameClient> client) override;
  void OnReply(KelvoBattleLib::SelectTeam::Result& reply);
  Ref<TeamInfo> readState() const;

  const uint64_t teamId_;
  Bytes state_ = empty;
  FieldGuideInfo::SeasonInfo fieldguideSeason_;
};

// Into a field or dungeon: three looks at the server's clock, then the battle as it stands.
class EnterBattleState : public LoginProcessBase<LoginStep::BattleStateInfo> {
 public:
  ConnectionType connectionType() const override { return ConnectionType::GameSvr; }
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  void doProcess(Live<GameClient> client) override;
  void doTimeSync();
  void OnTimeSyncFailed(const ReqError& error);
  static void applyClock(const TimeSync::Result& answer);
  void OnReply(KelvoBattleLib::EnterBattleState::Result& reply);

  Live<GameClient> client_;
  int syncCount_ = 0;
  int unanswered_ = 0;  // in a row
  bool sentEnter_ = false;
};

}  // namespace Kelvo::LoginProcess
