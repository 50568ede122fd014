/*
 * Looks up the limits of a point type and checks values against them.
 */
#include "KelvoBattleLib/tables/content/PointRangeTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(PointRangeData)
TABLES(PointRangeTable)

int64_t PointRangeTable::GetValue(RewardType type, Kind kind) const {
  auto row = Get(type);
  return row ? row->GetValue(kind) : -1;
}

// Without a row both limits are set to 0 and the result is false, so callers must check it before
// using them.
bool PointRangeTable::TryGetValue(RewardType type, bool daily, int64_t& min, int64_t& max) const {
  auto row = Get(type);
  min = !row ? 0 : daily ? row->GetDailyMin() : row->GetTotalMin();
  max = !row ? 0 : daily ? row->GetDailyMax() : row->GetTotalMax();
  return bool(row);
}

// A type without a row accepts any value.
bool PointRangeTable::IsValidValue(RewardType type, int64_t value, bool daily) const {
  int64_t min = 0, max = 0;
  return !TryGetValue(type, daily, min, max) || (min <= value && value <= max);
}

}  // namespace KelvoBattleLib
