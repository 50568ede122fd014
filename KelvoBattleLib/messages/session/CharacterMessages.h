#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct DetailTeamInfo;
struct EventUserInfo;
struct FamilyMemberInfo;
struct FriendInfo;
struct GuildJoinStateSchema;
struct SimpleTeamInfo;
struct UserPurchaseSchema;

struct GetTeamList : LobbyRequest<244> {
  FIELDS()

  struct Result : Reply<1041> {
    List<Ref<SimpleTeamInfo>> teamlist;
    uint64_t selectedTeamId = 0;
    FIELDS(teamlist, selectedTeamId)
  };
};

struct SelectTeam : LobbyRequest<245> {
  uint64_t teamId = 0;
  Platform platform{};   // store from which the client was installed
  int fishingPoint = 0;  // gold won in the client's fishing game
  FIELDS(teamId, platform, fishingPoint)

  // Sent before the reply, with one part of the serialized TeamInfo.
  struct ResultTeamInfo : Push<1428> {
    Bytes buf;
    FIELDS(buf)
  };

  struct Result : Reply<1042> {
    Ref<EventUserInfo> eventUserInfo;
    Ref<GuildJoinStateSchema> guildJoinState;
    List<Ref<UserPurchaseSchema>> userPurchases;
    List<Ref<FriendInfo>> friends;
    List<Ref<FamilyMemberInfo>> families;
    FIELDS(eventUserInfo, guildJoinState, userPurchases, friends, families)
  };
};

struct CreateTeam : LobbyRequest<249> {
  ENUM(Error, None, TeamNameExist, InvalidName, CreateFailed);
  Text teamname;
  RaceType raceType;
  List<ItemType> initialCostumes;
  bool skipTutorial = false;
  FIELDS(teamname, raceType, initialCostumes, skipTutorial)

  struct Result : Reply<1046> {
    Error error{};
    List<Ref<SimpleTeamInfo>> teamlist;
    FIELDS(error, teamlist)
  };
};

struct DeleteTeam : LobbyRequest<250> {
  uint64_t teamId = 0;
  bool forced = false;
  FIELDS(teamId, forced)

  struct Result : Reply<1047> {
    List<Ref<SimpleTeamInfo>> teamlist;
    FIELDS(teamlist)
  };
};

struct GetDetailTeamInfo : Request<330> {
  uint64_t id = 0;
  Text name;  // only used if "id" is 0
  FIELDS(id, name)

  struct Result : Reply<1107> {
    Ref<DetailTeamInfo> teamInfo;
    FIELDS(teamInfo)
  };
};

struct GoToSelectChr : LobbyRequest<251> {
  FIELDS()

  struct Result : Reply<1048> {
    FIELDS()
  };
};

struct GoToLogin : LobbyRequest<1224> {
  FIELDS()

  struct Result : Reply<1225> {
    FIELDS()
  };
};

struct LobbyAnimation : Request<136> {
  Text ani;
  FIELDS(ani)

  struct Result : Push<962> {
    uint64_t userId = 0;
    Text ani;
    FIELDS(userId, ani)
  };
};

}  // namespace KelvoBattleLib
