#pragma once
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/Message.h"
#include "TovakCoreLib/math/Vector3.h"

// Battles between guilds: the duel of two guilds, which has seasons, and the battlefield of all guilds.
namespace KelvoBattleLib {

struct GuildPvPBattleParam;
struct GuildSimpleInfo;
struct RewardInfo;

struct GuildPvPStateNotify : Push<1155> {
  int season = 0;
  GuildPvPSeasonPhase phase{};
  uint32_t phaseEndSec = 0;  // Unix seconds
  FIELDS(season, phase, phaseEndSec)
};

struct GuildPvPRankingInfo : Record {
  Ref<GuildSimpleInfo> guildInfo;
  int point = 0;
  uint32_t ranking = 0;
  FIELDS(guildInfo, point, ranking)

  GuildPvPRankingInfo() = default;
  GuildPvPRankingInfo(Ref<GuildSimpleInfo> guild, int points, uint32_t rank);
};

struct GetGuildPvPRanking : Request<1153> {
  FIELDS()

  struct Result : Reply<1154> {
    int season = 0;
    GuildPvPSeasonPhase phase{};
    uint32_t phaseEndSec = 0;
    List<Ref<GuildPvPRankingInfo>> rankings;
    int myGuildPoint = 0;
    int myGuildPvPWin = 0;
    int myGuildPvPLose = 0;
    int myGuildPvPDraw = 0;
    uint32_t myGuildRank = 0;
    FIELDS(season, phase, phaseEndSec, rankings, myGuildPoint, myGuildPvPWin, myGuildPvPLose, myGuildPvPDraw,
           myGuildRank)
  };
};

struct ReceiveGuildPvPRankingReward : Request<1156> {
  ENUM(ResultCode, Success, InvalidRequest, AlreadyClaimed, NotGuildMember, NotPlayed, NoReward, InventoryFull,
       JoinedAfterSeason);
  FIELDS()

  struct Result : Reply<1157> {
    int receivedSeason = 0;
    Ref<RewardInfo> reward;
    FIELDS(receivedSeason, reward)
  };
};

struct GuildPvPQueue_Dequeue : Request<197> {
  FIELDS()

  struct Result : Reply<1004> {
    FIELDS()
  };
};

struct GuildPvP_TestBattle : Request<1139> {
  Text dungeonId;
  int difficulty = 0;
  FIELDS(dungeonId, difficulty)

  static std::string makeQueueId(std::string_view fieldId, int difficulty);

  struct Result : Reply<1141> {
    uint64_t rosterId = 0;
    float estTime = 0;  // estimated waiting time
    FIELDS(rosterId, estTime)
  };
};

struct GuildPvPBattle_StateNotify : Push<1150> {
  ENUM(EventType, None, BattleStarted, FlagCaptured, FlagDropped, Scored, BattleEnded, AddSpawnBuff);
  EventType evt{};
  uint64_t teamId = 0;  // the player who caused the event; at the end a member of the winning side, or 0 for a draw
  uint64_t flagId = 0;
  Vector3 flagPos;                 // current position
  Ref<GuildPvPBattleParam> param;  // current state of the battle, sent with all events
  FIELDS(evt, teamId, flagId, flagPos, param)
};

struct GuildPvPBattle_Result : Push<1151> {
  int winTeamFlag = 0;
  Ref<RewardInfo> reward;
  bool rewardMailSent = false;  // the reward is in the mailbox, not in the bag
  uint64_t roomId = 0;
  FIELDS(winTeamFlag, reward, rewardMailSent, roomId)
};

// --- battlefield of all guilds

struct GuildBattleField_GetStatus : Request<1290> {
  Text dungeonId;
  FIELDS(dungeonId)

  struct Result : Reply<1297> {
    int playerCount = 0;  // playing and waiting
    int playingCount = 0;
    int waitingCount = 0;
    FIELDS(playerCount, playingCount, waitingCount)
  };
};

// Enters the waiting line.
struct GuildBattleField_StartBattle : Request<1291> {
  Text dungeonId;
  FIELDS(dungeonId)

  struct Result : Reply<1298> {
    static constexpr int NONE = 0;
    int reservationNumber = NONE;
    FIELDS(reservationNumber)
  };
};

// Leaves the waiting line or the battlefield.
struct GuildBattleField_Leave : Request<1292> {
  FIELDS()

  struct Result : Reply<1299> {
    bool success = false;
    FIELDS(success)
  };
};

struct GuildBattleField_StartingNotify : Push<1293> {
  int64_t startTime = 0;
  FIELDS(startTime)
};

struct GuildBattleField_SkyLightTowerStateNotify : Push<1300> {
  int remainCount = 0;
  uint64_t towerUid = 0;
  FIELDS(remainCount, towerUid)
};

struct GuildBattleField_SkyLightTowerRewardNotify : Push<1301> {
  Ref<RewardInfo> reward;
  uint64_t towerUid = 0;
  FIELDS(reward, towerUid)
};

struct GuildBattleField_Result : Push<1294> {
  FIELDS()
};

}  // namespace KelvoBattleLib
