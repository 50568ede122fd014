/*
 * Resets showdown ratings and tower progress when their period changes. No timer is involved: each
 * record stores the week it belongs to and compares it on access. GetRating() and GetCleared()
 * only treat old data as 0, while the other showdown methods overwrite it.
 */
#include "KelvoBattleLib/model/progress/RankingRecords.h"

#include <numeric>

#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(ArenaTeamSchema, ArenaHistorySchema, ArenaOpponentInfo, ShowDownSingleTeamSchema, RankSchema, InfTowerSchema,
        WorldBossStateSchema, WorldBossPersonalSchema, SeasonSchema)

// --- showdown

void ShowDownSingleTeamSchema::EnsureWeek(int curWeek) {
  if (curWeek == GetWeek()) return;
  claimedSeason = curWeek;
  ratings = {};
}

int ShowDownSingleTeamSchema::GetRating(int curWeek) const {
  return curWeek == GetWeek() ? std::accumulate(ratings.begin(), ratings.end(), 0) : 0;
}

void ShowDownSingleTeamSchema::AddRating(int curWeek, int newRating) {
  EnsureWeek(curWeek);
  // Insertion into a descending list: each swap carries the smaller rating on. Adding 80 to 90,
  // 50, 30 gives 90, 80, 50, 30, and what falls off the end is lost.
  for (int& rating : ratings)
    if (rating < newRating) std::swap(rating, newRating);
}

int ShowDownSingleTeamSchema::GetPosition(int curWeek, int getPoint) {
  EnsureWeek(curWeek);
  return 1 + int(std::ranges::count_if(ratings, [&](int rating) { return rating >= getPoint; }));
}

bool ShowDownSingleTeamSchema::IsClaimed(int curWeek) {
  EnsureWeek(curWeek);
  return claimedSeason < 0;
}

void ShowDownSingleTeamSchema::SetClaimed(int curWeek) {
  // Must come before the assignment, after which the weeks would match and the old ratings would
  // stay.
  EnsureWeek(curWeek);
  claimedSeason = -curWeek;
}

// --- tower

InfTowerSchema::InfTowerSchema(uint64_t team) : TeamComponentSchemaBase(team), week(TimeUtil::getGameWeek()) {}

int InfTowerSchema::GetCleared() const { return week == TimeUtil::getGameWeek() ? cleared : 0; }

void InfTowerSchema::SetCleared(int stage) {
  cleared = stage;
  week = TimeUtil::getGameWeek();
}

std::string SeasonSchema::BuildWhere(int contentType) { return where("contentType", contentType); }

}  // namespace KelvoBattleLib
