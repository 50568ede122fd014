/*
 * Tests the showdown ratings, the tower and the world boss, above all what happens when a new
 * period begins. Showdown weeks are passed in as numbers, whereas the tower reads the game week,
 * so its test moves a fixed clock.
 */
#include "KelvoBattleLib/model/progress/RankingRecords.h"

#include <gmock/gmock.h>

#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

TEST(ShowDownSingleTeamSchema, KeepsTheBestRatingsOfASeason) {
  ShowDownSingleTeamSchema record(1);
  for (int rating : {50, 80, 30}) record.AddRating(11, rating);
  EXPECT_THAT(record.ratings, ElementsAre(80, 50, 30, 0, 0, 0, 0));
  EXPECT_EQ(record.GetRating(11), 160);
  // Equal ratings rank ahead of the new score: 50 comes after 80 and 50, at 3. A score of 0 also
  // ties with the four empty places and gets 8.
  for (auto [point, position] : {std::pair(81, 1), {50, 3}, {1, 4}, {0, 8}})
    EXPECT_EQ(record.GetPosition(11, point), position) << point;
  for (int rating : {90, 20, 10, 5, 4, 60}) record.AddRating(11, rating);
  EXPECT_THAT(record.ratings, ElementsAre(90, 80, 60, 50, 30, 20, 10));
}

TEST(ShowDownSingleTeamSchema, ResetsEachSeason) {
  ShowDownSingleTeamSchema record(1);
  record.AddRating(11, 70);
  EXPECT_EQ(record.GetRating(12), 0);
  // Reading the rating of week 12 left week 11 stored; SetClaimed() is what moves the record on.
  EXPECT_EQ(record.GetWeek(), 11);
  record.SetClaimed(12);
  EXPECT_EQ(record.claimedSeason, -12);
  EXPECT_EQ(record.ratings[0], 0);
  record.AddRating(12, 40);
  EXPECT_TRUE(record.IsClaimed(12));
  EXPECT_EQ(record.GetRating(12), 40);
  EXPECT_FALSE(record.IsClaimed(13));
  EXPECT_EQ(record.GetPosition(14, 5), 1);
  EXPECT_EQ(record.GetWeek(), 14);
}

TEST(InfTowerSchema, ResetsEachWeek) {
  FixedClock clock;
  InfTowerSchema tower(1);
  tower.SetCleared(12);
  EXPECT_TRUE(tower.isCleared(12) && !tower.isCleared(13) && !tower.isLocked(13) && tower.isLocked(14));
  clock.pass(7 * 86400);
  // In the new week only stage 1 is open again.
  EXPECT_TRUE(!tower.isCleared(1) && !tower.isLocked(1) && tower.isLocked(2));
  tower.SetCleared(5);
  EXPECT_EQ(tower.GetCleared(), 5);
}

TEST(WorldBossStateSchema, IsClearedAtZeroHp) {
  WorldBossStateSchema boss;
  boss.addDeal(0.3f);
  EXPECT_FLOAT_EQ(boss.hpRate, 0.7f);
  EXPECT_FALSE(boss.isCleared());
  // 0.7 - 0.8 would be negative; the HP stops at exactly 0, which isCleared() compares with.
  boss.addDeal(0.8f);
  EXPECT_TRUE(boss.isCleared());
}

}  // namespace
}  // namespace KelvoBattleLib
