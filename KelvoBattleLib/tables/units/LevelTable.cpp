/*
 * Converts between total experience, levels and progress within a level, and moves teams from one
 * experience curve to another. The total is the basis: placeOf subtracts the requirements of one
 * level after another from it, and the query methods shape its result for their callers.
 * Converting between curves goes through level and rate, which have a meaning on both curves, and
 * then back to a total.
 */
#include "KelvoBattleLib/tables/units/LevelTable.h"

#include <algorithm>
#include <cmath>

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ExpLine, LevelData, LevelInfo, MonsterLevelExpData)
TABLES(LevelTable, MonsterLevelExpTable)

int64_t LevelData::GetReqExp(int level, GradeType grade) const {
  // The level is clamped to 1 up to the maximum before it becomes an index from 0. Grades 0 and 1
  // both read the first column, and a missing line counts as 0.
  auto& line = expLines[std::max(std::min(level, MaxLevel()), 1) - 1];
  return line ? line->exps.get(std::max(int(grade), 1) - 1) : 0;
}

// The given level is included, so this is the experience at which it is completed. With
// requirements of 100, 200 and 300, level 2 gives 300.
int64_t LevelData::GetTotalExp(int level, GradeType grade) const {
  int64_t total = 0;
  for (int i = 1; i <= std::min(level, MaxLevel()); ++i) total += GetReqExp(i, grade);
  return total;
}

void LevelInfo::SetExp(int newExp, const Text& expType) {
  exp = newExp;
  level = Data::table<LevelTable>()->GetLevel(expType, exp, GradeType::None);
}

// --- converting between experience and levels

namespace {

struct Place {
  int passed = 0;  // completed levels
  int64_t rest = 0;
  int64_t req = 0;  // experience required for the current level
};

// With requirements of 100, 200 and 300, a total of 250 gives passed 1, rest 150 and req 200. A
// total of 700 completes all three levels: passed is 3, rest is the surplus of 100, and req stays
// at 300. Experience equal to a requirement completes that level.
Place placeOf(const LevelData& curve, int64_t totalexp, GradeType grade) {
  Place place{0, totalexp};
  for (; place.passed < curve.MaxLevel(); ++place.passed) {
    place.req = curve.GetReqExp(place.passed + 1, grade);
    if (place.rest < place.req) break;
    place.rest -= place.req;
  }
  return place;
}

}  // namespace

int LevelTable::GetLevel(const Text& id, int64_t totalexp, GradeType grade) const {
  auto& data = curve(id);
  return std::min(placeOf(data, totalexp, grade).passed + 1, data.MaxLevel());
}

float LevelTable::GetExpRate(const Text& id, int64_t totalexp, GradeType grade) const {
  auto& data = curve(id);
  auto place = placeOf(data, totalexp, grade);
  // A completed curve needs its own case, since rest is then a surplus and no share of req.
  return place.passed == data.MaxLevel() ? 1.0f : float(double(place.rest) / double(place.req));
}

LevelProgress LevelTable::calcCurExp(const Text& id, int64_t totalexp, GradeType grade) const {
  auto& data = curve(id);
  auto place = placeOf(data, totalexp, grade);
  bool full = place.passed == data.MaxLevel();
  // On a completed curve the progress shows as full, 300 of 300 in the example of placeOf, and the
  // surplus is hidden.
  return {std::min(place.passed + 1, data.MaxLevel()), full ? place.req : place.rest, place.req};
}

int64_t LevelTable::GetCurExp(const Text& id, int64_t totalexp, GradeType grade) const {
  auto& data = curve(id);
  auto place = placeOf(data, totalexp, grade);
  // Here the surplus is kept: a total of 700 gives 100 + 300 = 400, which is everything gained
  // since level 3 began.
  return place.passed == data.MaxLevel() ? place.rest + place.req : place.rest;
}

int64_t LevelTable::GetTotalExp(const Text& id, int level, float exprate, GradeType grade) const {
  auto& data = curve(id);
  level = std::min(level, data.MaxLevel());
  // The levels before this one count in full and this one by its rate: level 2 at 0.75 gives 100 +
  // 150 = 250.
  return data.GetTotalExp(level - 1, grade) + toLong(float(data.GetReqExp(level, grade)) * exprate);
}

void LevelTable::SetLevel(const Text& id, LevelInfo& info, int level, GradeType grade) const {
  info.level = std::max(level, 1);
  info.exp = GetTotalExp(id, level, grade);
}

Ref<GainExpInfo> LevelTable::applyGainExp(const Text& id, int curLevel, int64_t curExp, int64_t gainExp,
                                          GradeType grade) const {
  auto info = make<GainExpInfo>();
  info->newLevel = curLevel;
  info->newExp = curExp;
  int max = GetMaxLevel(id);
  // At the maximum level the gain is discarded and newExp stays at curExp.
  if (curLevel >= max) return info;
  info->gainExp = gainExp;
  info->newExp += gainExp;
  if (info->newExp < GetTotalExp(id, curLevel, grade)) return info;
  info->newLevel = GetLevel(id, info->newExp, grade);
  if (info->newLevel >= max) {
    info->newLevel = max;
    // The total is cut back to the start of the maximum level, for example from 700 to 300, though
    // gainExp still holds the full gain.
    info->newExp = GetTotalExp(id, max, 0.0f, grade);
  }
  info->isLevelUp = info->newLevel > curLevel;
  return info;
}

// --- converting between curves

int64_t LevelTable::DoConvertExpOld(const Text& savedExpTableId, const Text& curExpTableId, int64_t exp) const {
  int level = GetLevel(savedExpTableId, exp, GradeType::None);
  return GetTotalExp(curExpTableId, level, GetExpRate(savedExpTableId, exp, GradeType::None), GradeType::None);
}

// A team without a curve id counts as using the monster curve.
static Text savedCurve(const TeamTable& team) { return team.expTableId.isEmpty() ? "monster" : team.expTableId; }

bool LevelTable::CheckAndConvertExpOld(TeamTable& team, const Text& curExpTableId) const {
  auto saved = savedCurve(team);
  if (saved == curExpTableId) return false;
  team.expTableId = curExpTableId;
  auto converted = DoConvertExpOld(saved, curExpTableId, team.exp);
  if (std::abs(converted - team.exp) >= 2) team.exp = converted;  // smaller differences are rounding errors
  // True means that the curve id has changed, even if the experience was left as it was.
  return true;
}

bool LevelTable::CheckAndConvertExpNew(TeamTable& team, const Text& curExpTableId, int64_t expBackedUp,
                                       int64_t& expGainedAfterConverted) const {
  expGainedAfterConverted = 0;
  auto saved = savedCurve(team);
  if (saved == curExpTableId) return false;
  if (saved == "monsterV2") {
    // Converting the backup again shows where the team started on monsterV2, and the rest was
    // gained since. If a backup of 200 converts to 2000 and the team has 2300, it gained 300 and
    // ends with 500.
    expGainedAfterConverted = team.exp - DoConvertExpOld("monster", "monsterV2", expBackedUp);
    team.exp = expBackedUp + expGainedAfterConverted;
  }
  team.expTableId = curExpTableId;
  // The level must be worked out last, from the final experience on the new curve.
  team.level = GetLevel(curExpTableId, team.exp, GradeType::None);
  return true;
}

int MonsterLevelExpTable::getExp(int level) const {
  auto row = Get(level);
  return row ? row->exp : 0;
}

}  // namespace KelvoBattleLib
