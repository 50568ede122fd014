#pragma once
#include "KelvoBattleLib/messages/Message.h"

// World boss, and the field shared by several game servers.
namespace KelvoBattleLib {

struct RewardInfo;

struct WorldBoss_Enter : Request<1305> {
  ENUM(ResultCode, Success, Closed, TimeOver, Level, NotPermission);
  static constexpr int DUNGEON_INDEX_NONE = -1;
  int dungeonIndex = DUNGEON_INDEX_NONE;
  Text dungeonId;
  FIELDS(dungeonIndex, dungeonId)

  struct Result : Reply<1310> {
    ResultCode resultCode{};
    int dungeonIndex = DUNGEON_INDEX_NONE;
    Text dungeonId;
    FIELDS(resultCode, dungeonIndex, dungeonId)
  };
};

struct WorldBoss_Result : Push<1307> {
  int winTeamFlag = 0;
  Ref<RewardInfo> reward;
  bool rewardMailSent = false;  // the reward is in the mailbox, not in the bag
  FIELDS(winTeamFlag, reward, rewardMailSent)
};

// --- the shared field

struct GlobalField_GetState : Request<1531> {
  FIELDS()

  struct Result : Reply<1532> {
    Text openedFieldId;
    FIELDS(openedFieldId)
  };
};

struct GlobalField_EnterWaitingLine : Request<1533> {
  Text dungeonId;
  FIELDS(dungeonId)

  struct Result : Reply<1537> {
    int waitingNum = 0;  // position in the waiting line
    FIELDS(waitingNum)
  };
};

struct GlobalField_LeaveWaitingLine : Request<1534> {
  Text dungeonId;
  FIELDS(dungeonId)
};

struct GlobalField_Enter : Request<1528> {
  ENUM(ResultCode, Success, Closed, TimeOver, Level, NotPermission);
  Text dungeonId;
  FIELDS(dungeonId)

  struct Result : Reply<1530> {
    ResultCode resultCode{};
    Text dungeonId;
    FIELDS(resultCode, dungeonId)
  };
};

struct GlobalField_Result : Push<1529> {
  FIELDS()
};

}  // namespace KelvoBattleLib
