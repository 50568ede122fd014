/*
 * Loads a small table of point limits and checks which cells are kept, how values are judged and
 * what single lookups return.
 */
#include "KelvoBattleLib/tables/content/PointRangeTable.h"

#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

TEST(PointRangeTable, LimitsPoints) {
  // A list ends at the first -1 or blank cell: Crystal gets no limits, and Mileage keeps 7 but not
  // the 9.
  auto table = loadTable<PointRangeTable>("Gold,0,1000,0,50\nCrystal,-1,5\nMileage,7,,9\nNone,1\n,1\n",
                                          "Gold,0,1000,0,50\nCrystal\nMileage,7\n");
  using enum RewardType;
  const std::tuple<RewardType, int64_t, bool, bool> cases[] = {
      {Gold, 1000, false, true}, {Gold, 1001, false, false}, {Gold, 0, true, true},
      {Gold, -1, true, false},   {Gold, 51, true, false},    {Topaz, -5, false, true},
  };
  for (auto [type, value, daily, valid] : cases)
    EXPECT_EQ(table->IsValidValue(type, value, daily), valid) << value << ' ' << daily;
  EXPECT_EQ(table->GetDailyMax(Gold), 50);
  EXPECT_EQ(table->GetTotalMin(Topaz), -1);
  EXPECT_EQ(table->GetTotalMin(Mileage), 7);
  // Mileage has a row but no second value, so this throws instead of giving -1.
  EXPECT_THROW(table->GetTotalMax(Mileage), Error);
  EXPECT_EQ(table->Get(Crystal)->list, List<int64_t>(empty));
}

}  // namespace
}  // namespace KelvoBattleLib
