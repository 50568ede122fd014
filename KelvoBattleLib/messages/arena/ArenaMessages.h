/*
 * Declares the requests a client can make about the arena, each with its answer nested as Result.
 * Entering and leaving the queue, ending a battle, reading the history or the top ranks and
 * claiming a reward are separate exchanges that share no state here. The number of each answer is
 * that of its request plus 847, as with 82 and 929. Schemas are only forward-declared, so code
 * that reads through a Ref needs the record headers too.
 */
#pragma once
#include "KelvoBattleLib/messages/Message.h"

// Arena, in which two players fight for their places in the ranking of a season.
namespace KelvoBattleLib {

struct ArenaHistorySchema;
struct ArenaTeamSchema;
struct RankSchema;
struct RewardInfo;

struct Arena_GetInfo : Request<82> {
  FIELDS()

  struct Result : Reply<929> {
    uint32_t myRanking = 0;
    Ref<RankSchema> lastRank;  // of the previous season
    FIELDS(myRanking, lastRank)
  };
};

struct ArenaQueue_Enqueue : Request<84> {
  FIELDS()

  struct Result : Reply<931> {
    uint64_t rosterId = 0;
    float estTime = 0;  // estimated waiting time
    FIELDS(rosterId, estTime)
  };
};

struct ArenaQueue_Dequeue : Request<85> {
  FIELDS()

  struct Result : Reply<932> {
    FIELDS()
  };
};

// The only request here whose Result is a Push; the others are answered with a Reply.
struct Arena_EndBattle : Request<86> {
  int randSeed = 0;
  int winTeam = 0;
  float battleTime = 0;
  FIELDS(randSeed, winTeam, battleTime)

  struct Result : Push<933> {
    int winTeamFlag = 0;
    Ref<ArenaTeamSchema> winnerArenaTeam;
    Ref<ArenaTeamSchema> loserArenaTeam;
    FIELDS(winTeamFlag, winnerArenaTeam, loserArenaTeam)
  };
};

struct ArenaInfo_History : Request<83> {
  FIELDS()

  struct Result : Reply<930> {
    List<Ref<ArenaHistorySchema>> histories = empty;
    FIELDS(histories)
  };
};

struct ArenaInfo_GetTopRanks : Request<87> {
  FIELDS()

  struct Result : Reply<934> {
    List<Ref<RankSchema>> rankInfos;
    FIELDS(rankInfos)
  };
};

struct ArenaInfo_ClaimReward : Request<88> {
  FIELDS()

  struct Result : Reply<935> {
    int claimedSeason = 0;
    Ref<RewardInfo> reward;
    FIELDS(claimedSeason, reward)
  };
};

}  // namespace KelvoBattleLib
