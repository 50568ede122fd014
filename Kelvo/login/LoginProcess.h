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

// The steps of the sign-in, from the account to a field. Each sign-in creates new ones.
namespace Kelvo::LoginProcess {

// Signs in at the platform's web service, and then starts the sign-in at the login server.
class LogInToPlatformServer : public LoginProcessBase<LoginStep::PlatformSvr> {
 public:
  // Key in the settings: 1 if a partner's account must be checked before it signs in.
  static constexpr std::string_view checkRequired = "PlatformCheckReq";

  explicit LogInToPlatformServer(bool reconnecting) : reconnecting_(reconnecting) {}

  Callback<> platformLoginSuccess;  // called when the login server has accepted the player, too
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
  void storeCheckedAccount(uint64_t userNid);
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

// The login server may put the player in a waiting line. The callback receives each new place.
class SelectGameServer : public LoginProcessBase<LoginStep::SelectedGameServer> {
 public:
  SelectGameServer(int gameServerIdx, Callback<int> onWaitingOrder)
      : gameServerIdx_(gameServerIdx), onWaitingOrder_(std::move(onWaitingOrder)) {}
  ConnectionType connectionType() const override { return ConnectionType::LoginSvr; }
  bool isRequestSent() const { return bool(client_); }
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

// The state of the character arrives in pieces before the reply.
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

// Enters a field or dungeon: synchronizes the clock three times, and then requests the current state of the battle.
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
  int unanswered_ = 0;  // number of consecutive requests without a reply
  bool sentEnter_ = false;
};

}  // namespace Kelvo::LoginProcess
