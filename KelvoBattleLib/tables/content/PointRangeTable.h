#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

// Limits for one type of points: how many a character may have in total, and how many it may gain per day.
struct PointRangeData : CSVTableData {
  ENUM(Kind, TotalMin, TotalMax, DailyMin, DailyMax);

  RewardType rewardType = RewardType::None;
  List<int64_t> list = empty;  // indexed by Kind
  RewardType GetId() const { return rewardType; }
  static bool isEnd(int64_t value) { return value == -1; }
  FIELDS(rewardType, list)
  COLUMNS(rewardType, filledCells(list, isEnd))

  int64_t GetValue(Kind kind) const { return list[int(kind)]; }
  int64_t GetTotalMin() const { return GetValue(Kind::TotalMin); }
  int64_t GetTotalMax() const { return GetValue(Kind::TotalMax); }
  int64_t GetDailyMin() const { return GetValue(Kind::DailyMin); }
  int64_t GetDailyMax() const { return GetValue(Kind::DailyMax); }
};

// Points without a row are unlimited.
struct PointRangeTable : DataTable<PointRangeData> {
  using Kind = PointRangeData::Kind;

  struct PointValue {
    int64_t Gold = 0, Crystal = 0, Mileage = 0, Topaz = 0, WarpPoint = 0, ArenaPoint = 0, SkyLight = 0;
    void Reset() { *this = {}; }
  };

  int64_t GetValue(RewardType type, Kind kind) const;  // -1 if there is no row
  int64_t GetTotalMin(RewardType type) const { return GetValue(type, Kind::TotalMin); }
  int64_t GetTotalMax(RewardType type) const { return GetValue(type, Kind::TotalMax); }
  int64_t GetDailyMin(RewardType type) const { return GetValue(type, Kind::DailyMin); }
  int64_t GetDailyMax(RewardType type) const { return GetValue(type, Kind::DailyMax); }
  bool TryGetValue(RewardType type, bool daily, int64_t& min, int64_t& max) const;

  bool IsValidValue(RewardType type, int64_t value, bool daily) const;  // both limits are inclusive
  bool IsValidTotalValue(RewardType type, int64_t value) const { return IsValidValue(type, value, false); }
  bool IsValidDailyValue(RewardType type, int64_t value) const { return IsValidValue(type, value, true); }
};

// An item that can be won, with its minimum and maximum number.
struct ItemRewardInfo {
  int itemType = 0;
  Tuple2 numItems;
  int chance = 0;
};

}  // namespace KelvoBattleLib
