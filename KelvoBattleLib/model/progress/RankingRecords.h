#pragma once
#include <algorithm>
#include <array>
#include <cstdlib>

#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

struct ArenaTeamSchema : TeamComponentSchemaBase {
  TYPE_CODE(354)
  using TeamComponentSchemaBase::TeamComponentSchemaBase;

  int rating = 1000;
  int win = 0;
  int lose = 0;
  int claimedSeason = 0;
  int wininrow = 0;
  FIELDS(base<TeamComponentSchemaBase>(this), rating, win, lose, claimedSeason, wininrow)
};

struct ArenaHistorySchema : TeamUniqueElementSchemaBase {
  TYPE_CODE(370)
  using TeamUniqueElementSchemaBase::TeamUniqueElementSchemaBase;

  uint32_t time = 0;
  bool win = false;
  int scoreBefore = 0;
  int scoreAfter = 0;
  Text opponentName;
  Text opponentRaceType;
  int opponentLevel = 0;
  int8_t opponentGender = 0;
  int8_t opponentNation = 0;
  int opponentScore = 0;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), time, win, scoreBefore, scoreAfter,
         named("oppponentName", opponentName), named("oppoenetRaceType", opponentRaceType),
         named("oppoenetLevel", opponentLevel), named("oppoenetGender", opponentGender),
         named("oppoenetNation", opponentNation), opponentScore)
};

struct ArenaOpponentInfo : Record {
  uint64_t teamId = 0;
  int rating = 0;
  ArenaOpponentInfo() = default;
  ArenaOpponentInfo(uint64_t team, int points) : teamId(team), rating(points) {}
  FIELDS(teamId, rating)
};

// The seven best ratings of a season, highest first.
struct ShowDownSingleTeamSchema : TeamComponentSchemaBase {
  TYPE_CODE(1288)
  using TeamComponentSchemaBase::TeamComponentSchemaBase;

  std::array<int, 7> ratings{};
  int claimedSeason = 0;  // the season; negative once its reward was claimed
  FIELDS(base<TeamComponentSchemaBase>(this), named("rating1", ratings[0]), named("rating2", ratings[1]),
         named("rating3", ratings[2]), named("rating4", ratings[3]), named("rating5", ratings[4]),
         named("rating6", ratings[5]), named("rating7", ratings[6]), named("_claimedSeason", claimedSeason))

  // All except GetRating() start a new season, and reset the ratings, if curWeek isn't the stored season.
  int GetWeek() const { return std::abs(claimedSeason); }
  void EnsureWeek(int curWeek);
  int GetRating(int curWeek) const;  // sum of all ratings
  void AddRating(int curWeek, int newRating);
  int GetPosition(int curWeek, int getPoint);  // position that a score would take, starting at 1; 8 if it is too low
  bool IsClaimed(int curWeek);
  void SetClaimed(int curWeek);
};

struct RankSchema : TeamComponentSchemaBase {
  TYPE_CODE(1231)
  using TeamComponentSchemaBase::TeamComponentSchemaBase;

  uint32_t ranking = 0;
  float rankPoint = 0;
  FIELDS(base<TeamComponentSchemaBase>(this), named("rank", ranking), named("point", rankPoint))
};

// The highest stage of the tower that was cleared in a week.
struct InfTowerSchema : TeamComponentSchemaBase {
  TYPE_CODE(355)
  InfTowerSchema() = default;
  explicit InfTowerSchema(uint64_t team);

  int week = 0;
  int cleared = 0;
  FIELDS(base<TeamComponentSchemaBase>(this), week, cleared)

  int GetCleared() const;  // 0 if nothing was cleared this week
  bool isCleared(int stage) const { return GetCleared() >= stage; }
  bool isLocked(int stage) const { return GetCleared() + 1 < stage; }
  void SetCleared(int stage);
};

// The HP of a world boss that all players fight together.
struct WorldBossStateSchema : SchemaBase {
  TYPE_CODE(438)
  Text stage;
  float hpRate = 1;
  int64_t endTime = 0;
  FIELDS(base<SchemaBase>(this), stage, hpRate, endTime)

  bool isCleared() const { return hpRate == 0; }
  void addDeal(float rate) { hpRate = std::max(hpRate - rate, 0.f); }
};

// A character's damage and number of attempts against a world boss. Id is that of the stage.
struct WorldBossPersonalSchema : TeamUniqueElementSchemaBase {
  TYPE_CODE(439)
  using TeamUniqueElementSchemaBase::TeamUniqueElementSchemaBase;

  float deal = 0;
  int count = 0;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), deal, count)
};

// The current season and phase of one type of content.
struct SeasonSchema : ISchema {
  TYPE_CODE(1149)
  int contentType = 0;
  int season = 0;
  int phase = 0;
  uint32_t phaseEndSec = 0;
  FIELDS(contentType, season, phase, phaseEndSec)

  static std::string BuildWhere(int contentType);
  std::string QueryWhere() const override { return BuildWhere(contentType); }
};

// --- server only

struct DungeonScheduleSchema {
  int areaId = 0;
  int weekDay = 0;
  List<int> hourlyPlans;
};

struct SurvivalStateInfo {
  Text survivalUid;
  int magicAttrType = 0;
  int randSeed = 0;
  int state = 0;
  int64_t lastStateUpdateTime = 0;
  int score = 0;
  List<int> records = empty;
  int round = 0;
};

struct SurvivalRankInfo {
  Text teamName;
  int round = 0;
  int score = 0;
};

}  // namespace KelvoBattleLib
