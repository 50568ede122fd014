/*
 * Checks the lazy growth of TimedIncValue and the mine state built on it. Queries change the
 * value, so the expectations within a test depend on their order.
 */
#include "KelvoBattleLib/model/server/TimedIncValue.h"

#include <gtest/gtest.h>

#include <limits>

#include "KelvoBattleLib/model/server/ProductionState.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {
namespace {

constexpr int64_t start = 5'000 * ticksPerSecond;
constexpr int64_t after(int seconds) { return start + seconds * ticksPerSecond; }

TEST(TimedIncValue, GrowsUpToItsMaximum) {
  EXPECT_EQ(TimedIncValue(2, 10).getAmount(start), 10);
  TimedIncValue value;
  value.init(start, 2, 10);
  // Going back to second 0 keeps the 2 already gained and restarts the count there, so second 2
  // adds 4 and gives 6. Second 9 would reach 20 and is capped at 10.
  for (auto [seconds, amount] : {std::pair(0, 0), {1, 2}, {0, 2}, {2, 6}, {9, 10}})
    EXPECT_EQ(value.getAmount(after(seconds)), amount) << seconds;
  value.addAmount(after(9), 5);
  EXPECT_EQ(value.amount, 15);
  // The query caps the surplus even though no time has passed.
  EXPECT_EQ(value.getAmount(after(9)), 10);
}

TEST(TimedIncValue, UpdatesTheAmountBeforeSettingsChange) {
  TimedIncValue value;
  value.init(start, 2, 10);
  value.setIncRate(after(2), 1);
  // Two seconds at the old rate of 2 give 4, and one second at the new rate of 1 makes 5.
  EXPECT_EQ(value.getAmount(after(3)), 5);
  value.setMaxValue(after(4), 3);
  // The amount grows to 6 under the old maximum, and the new one of 3 takes effect at the next
  // query.
  EXPECT_EQ(value.amount, 6);
  EXPECT_EQ(value.getAmount(after(4)), 3);
}

TEST(TimedIncValue, CalculatesTheTimeUntilItIsFull) {
  TimedIncValue value;
  value.init(start, 2, 10);
  EXPECT_EQ(value.calcRemainTicks(start), 5 * ticksPerSecond);
  // The tiny rate would need about 1e20 ticks, more than int64_t can hold, so it counts as never
  // too.
  for (float never : {0.f, 1e-12f}) {
    value.setIncRate(start, never);
    EXPECT_EQ(value.calcRemainTicks(start), std::numeric_limits<int64_t>::min()) << never;
  }
  EXPECT_EQ(TimedIncValue(0, 10).calcRemainTicks(start), 0);
}

TEST(ProductionState, CanBePlunderedAndShielded) {
  ProductionState mine;
  mine.value.init(start, 1, 100);
  // Only 30 of the 40 have been produced, so the amount stops at 0 while the maximum still drops
  // by 40. The remaining 60 take until second 90.
  mine.reduceValue(after(30), 40);
  EXPECT_EQ(mine.value.amount, 0);
  EXPECT_EQ(mine.getMax(), 60);
  EXPECT_FALSE(mine.isDone(after(89)));
  EXPECT_TRUE(mine.isDone(after(90)));
  mine.reduceValue(after(90), 100);
  EXPECT_EQ(mine.getMax(), 0);

  mine.setShield(start, 600);
  EXPECT_EQ(mine.getShieldTime(start), -600);
  EXPECT_EQ(mine.getShieldTime(after(600)), 0);
}

TEST(ProductionState, CanHaveTowersAtAnyIndex) {
  ProductionState mine;
  // Setting index 3 extends the list to four entries. The gaps, like indices outside the list,
  // read as no tower.
  mine.setTower(3, TowerInfo{{}, 7});
  EXPECT_EQ(mine.towers.size(), 4);
  EXPECT_FALSE(mine.getTower(0) || mine.getTower(4) || mine.getTower(-1));
  EXPECT_EQ(mine.getTower(3)->level, 7);
}

}  // namespace
}  // namespace KelvoBattleLib
