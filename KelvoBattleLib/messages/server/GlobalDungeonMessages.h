#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "TovakCoreLib/base/DateTime.h"

// Messages between servers, which clients never send or receive. G2D goes from a game server to the server that runs
// the dungeons shared by several game servers. D2G is the other direction.
namespace KelvoBattleLib {

struct TeamInfo;

// First message between two servers, with the data of the sender.
struct S2S_Serverinfo : Request<1506> {
  int serverType = 0;
  int serverIdx = 0;
  int localeType = 0;
  FIELDS(serverType, serverIdx, localeType)
};

struct G2D_CreateGlobalDungeon : Request<1511> {
  DateTime createTime;
  Bytes paramBuf;
  FIELDS(createTime, paramBuf)
};

struct D2G_GlobalDungeonStateNotify : Request<1527> {
  Text fieldId;
  DateTime createTime;
  Bytes paramBuf;
  FIELDS(fieldId, createTime, paramBuf)
};

// --- waiting line of a full dungeon

struct G2D_EnterWaitingLine : Request<1535> {
  uint64_t teamId = 0;
  Text fieldId;
  FIELDS(teamId, fieldId)

  struct Result : Reply<1538> {
    int waitingNum = 0;
    FIELDS(waitingNum)
  };
};

struct G2D_LeaveWaitingLine : Request<1536> {
  uint64_t teamId = 0;
  Text fieldId;
  FIELDS(teamId, fieldId)
};

struct D2G_GlobalDungeonTicketNotify : Request<1515> {
  uint64_t teamId = 0;
  int waiting = 0;
  FIELDS(teamId, waiting)
};

// --- moving a character to the dungeon server and back

struct G2D_GlobalDungeonEnter : Request<1513> {
  uint64_t teamId = 0;
  Text fieldId;
  FIELDS(teamId, fieldId)
};

struct G2D_GlobalDungeonLeave : Request<1514> {
  uint64_t teamId = 0;
  FIELDS(teamId)
};

struct D2G_GetUserInfo : Request<1516> {
  ENUM(ResultCode, Success, NotInGlobalDungeon);
  uint64_t teamId = 0;
  FIELDS(teamId)

  struct Result : Reply<1518> {
    ResultCode resultCode{};
    uint64_t userNid = 0;
    int accountType = 0;
    bool isManager = false;
    Ref<TeamInfo> teamInfo;
    uint64_t battleStateId = 0;
    uint32_t sourceSessionIdx = 0;
    FIELDS(resultCode, userNid, accountType, isManager, teamInfo, battleStateId, sourceSessionIdx)
  };
};

struct D2G_SaveUserXXX : Request<1523> {
  uint64_t teamId = 0;
  int queryType = 0;
  int seq = 0;
  Bytes buf;
  FIELDS(teamId, queryType, seq, buf)
};

struct G2D_DetachUserRequest : Request<1519> {
  uint64_t teamId = 0;
  FIELDS(teamId)
};

struct D2G_DetachUserNotify : Request<1520> {
  uint64_t teamId = 0;
  uint32_t sessionIdx = 0;
  FIELDS(teamId, sessionIdx)
};

}  // namespace KelvoBattleLib
