#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct BattleParam;
struct BattleSnapshot;
struct EventUserInfo;
struct FriendInfo;
struct GameServerStatus;
struct GuildJoinStateSchema;
struct MyCharacter;
struct SimpleTeamInfo;
struct UserPurchaseSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Results of the sign-in steps, which are kept until the program ends.
struct LoginStep : Object {
  ENUM(StepIdx, PlatformSvr, User, SelectedGameServer, GameServerAuth, TeamList, SelectedTeamInfo, BattleStateInfo);
  virtual StepIdx Idx() const = 0;

  struct PlatformSvr;
  struct User;
  struct SelectedGameServer;
  struct GameServerAuth;
  struct TeamList;
  struct SelectedTeamInfo;
  struct BattleStateInfo;
};

struct LoginStep::PlatformSvr : LoginStep {
  static constexpr auto idx = StepIdx::PlatformSvr;
  StepIdx Idx() const override { return idx; }
  int accountType = 0;
  Secret<Text> accountId, idToken;
  uint64_t userNid = 0;
  Secret<int64_t> platformOtp;
};

struct LoginStep::User : LoginStep {
  static constexpr auto idx = StepIdx::User;
  StepIdx Idx() const override { return idx; }
  List<Ref<GameServerStatus>> gameServerList = empty;
  List<Ref<MyCharacter>> characterList = empty;
  Text result;
  int accountType = 0;
  uint64_t userNid = 0;
  Secret<int64_t> otp;
  uint32_t loginLockType = 0, loginLockEndDate = 0, loginLockReason = 0;
  bool isManager = false;

  int selectedGameServerIdx() const;  // stored on the device; negative before the first selection
  void setSelectedGameServerIdx(int idx);
};

struct LoginStep::SelectedGameServer : LoginStep {
  static constexpr auto idx = StepIdx::SelectedGameServer;
  StepIdx Idx() const override { return idx; }
  Text addr;  // "host:port"
  explicit SelectedGameServer(Text address);
  Text ipAddress() const;
};

struct LoginStep::GameServerAuth : LoginStep {
  static constexpr auto idx = StepIdx::GameServerAuth;
  StepIdx Idx() const override { return idx; }
  Secret<int> AuthKey;
  int LocaleType = 0;
  int ServerIdx = 0;
};

struct LoginStep::TeamList : LoginStep {
  static constexpr auto idx = StepIdx::TeamList;
  StepIdx Idx() const override { return idx; }
  List<Ref<SimpleTeamInfo>> teamlist;
  uint64_t selectedTeamId = 0;
  int Count() const { return teamlist.size(); }
  Ref<SimpleTeamInfo> lastLoggedInTeam() const;
  void Set(List<Ref<SimpleTeamInfo>> list);
  void Replace(Ref<SimpleTeamInfo> team);
};

struct LoginStep::SelectedTeamInfo : LoginStep {
  static constexpr auto idx = StepIdx::SelectedTeamInfo;
  StepIdx Idx() const override { return idx; }
  Ref<TeamInfo> teamInfo;
  Ref<EventUserInfo> eventUserInfo;
  Ref<GuildJoinStateSchema> guildJoinState;
  List<Ref<FriendInfo>> friends;
  List<Ref<UserPurchaseSchema>> userPurchases;
};

struct LoginStep::BattleStateInfo : LoginStep {
  static constexpr auto idx = StepIdx::BattleStateInfo;
  StepIdx Idx() const override { return idx; }
  Ref<BattleParam> battleParam;
  Ref<BattleSnapshot> battleSnapshot;
};

}  // namespace Kelvo
