#pragma once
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

  int rating1 = 0, rating2 = 0, rating3 = 0, rating4 = 0, rating5 = 0, rating6 = 0, rating7 = 0;
  int claimedSeason = 0;  // the season; negative once its reward was claimed
  FIELDS(base<TeamComponentSchemaBase>(this), rating1, rating2, rating3, rating4, rating5, rating6, rating7,
         named("_claimedSeason", claimedSeason))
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
  using TeamComponentSchemaBase::TeamComponentSchemaBase;

  int week = 0;
  int cleared = 0;
  FIELDS(base<TeamComponentSchemaBase>(this), week, cleared)
};

// What a character did against one world boss; Id is the stage's.
struct WorldBossPersonalSchema : TeamUniqueElementSchemaBase {
  TYPE_CODE(439)
  using TeamUniqueElementSchemaBase::TeamUniqueElementSchemaBase;

  float deal = 0;
  int count = 0;
  FIELDS(base<TeamUniqueElementSchemaBase>(this), deal, count)
};

}  // namespace KelvoBattleLib
