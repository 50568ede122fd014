#pragma once
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/messages/Message.h"

// Showdown: a battle of many players without teams, which the last survivor wins.
namespace KelvoBattleLib {

struct RankSchema;
struct RewardInfo;
struct ShowDownSingleBattleParam;
struct ShowDownSingleTeamSchema;

struct ShowDownSingle_GetInfo : Request<1282> {
  FIELDS()

  struct Result : Reply<1285> {
    bool inBattle = false;
    uint32_t myRanking = 0;
    int season = 0;
    ShowDownSingleSeasonPhase phase{};
    uint32_t phaseEndSec = 0;  // Unix seconds
    Ref<ShowDownSingleTeamSchema> showDownSingle;
    FIELDS(inBattle, myRanking, season, phase, phaseEndSec, showDownSingle)
  };
};

struct ShowDownSingle_Enqueue : Request<1283> {
  FIELDS()

  struct Result : Reply<1286> {
    uint64_t rosterId = 0;
    float estTime = 0;  // estimated waiting time
    FIELDS(rosterId, estTime)
  };
};

struct ShowDownSingle_Dequeue : Request<1284> {
  FIELDS()

  struct Result : Reply<1287> {
    FIELDS()
  };
};

struct ShowDownSingle_TestBattle : Request<1269> {
  Text dungeonId;
  int difficulty = 0;
  FIELDS(dungeonId, difficulty)

  static std::string makeQueueId(std::string_view fieldId, int difficulty);

  struct Result : Reply<1278> {
    uint64_t rosterId = 0;
    float estTime = 0;
    FIELDS(rosterId, estTime)
  };
};

struct ShowDownSingle_ClaimReward : Request<1426> {
  FIELDS()

  struct Result : Reply<1427> {
    Ref<ShowDownSingleTeamSchema> showDown;
    Ref<RewardInfo> reward;
    FIELDS(showDown, reward)
  };
};

struct ShowDownSingle_StateNotify : Push<1271> {
  ENUM(EventType, None, BattleStarted, DropBox, Storm);
  EventType evt{};
  uint64_t teamId = 0;
  uint64_t killerId = 0;
  Ref<ShowDownSingleBattleParam> param;  // current state of the battle
  FIELDS(evt, teamId, killerId, param)
};

struct ShowDownSingle_StormDamage : Push<1312> {
  uint64_t teamId = 0;
  float damage = 0;
  FIELDS(teamId, damage)
};

// End of the battle for one player, with the final position, the reward and the new rating.
struct ShowDownSingle_Result : Push<1272> {
  uint64_t killerId = 0;  // not set for the winner
  uint32_t position = 0;
  int getRating = 0;  // rating gained
  int season = 0;
  Ref<ShowDownSingleTeamSchema> newInfo;
  Ref<RewardInfo> reward;
  FIELDS(killerId, position, getRating, season, named("newRating", newInfo), reward)
};

struct ShowDownSingleSeasonStateNotify : Push<1448> {
  int season = 0;
  ShowDownSingleSeasonPhase phase{};
  uint32_t phaseEndSec = 0;
  FIELDS(season, phase, phaseEndSec)
};

// Season of the showdown, with the phase as a GuildPvPSeasonPhase.
struct ShowDownSingleStateNotify : Push<1273> {
  int season = 0;
  GuildPvPSeasonPhase phase{};
  uint32_t phaseEndSec = 0;
  FIELDS(season, phase, phaseEndSec)
};

struct GetShowDownSingleRanking : Request<1274> {
  FIELDS()

  struct Result : Reply<1280> {
    List<Ref<RankSchema>> rankings;
    FIELDS(rankings)
  };
};

}  // namespace KelvoBattleLib
