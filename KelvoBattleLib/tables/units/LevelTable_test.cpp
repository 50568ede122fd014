/*
 * Checks experience curves on small tables written as text: totals are turned into levels and
 * back, experience is gained, and characters move between curves. loadTable takes the lines to
 * read, then the same table in its tidy form, so both texts have to change together.
 */
#include "KelvoBattleLib/tables/units/LevelTable.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

constexpr auto C = GradeType::C, None = GradeType::None;

// The levels of "default" require 100, 200 and 300, those of "wide" twice as much.
Ref<LevelTable> levels() {
  // Levels may come in any order, as in "wide". The 9 after an empty cell and level 4 without
  // numbers are dropped, so "default" ends at level 3.
  return loadTable<LevelTable>("default\n,1,100,150\n,2,200\n,3,300,,9\n,4\nwide\n0,3,600\n,1,200\n,2,400\nempty\n",
                               "default\n,1,100,150\n,2,200\n,3,300\nwide\n,1,200\n,2,400\n,3,600\nempty\n");
}

TEST(LevelTable, ConvertsExperienceToLevels) {
  auto table = levels();
  // Levels start at totals of 0, 100 and 300. So 150 is 50 of the 200 for level 2, a rate of 0.25.
  // At 700, cur goes on to 400 while bar stops at 300.
  struct Case {
    int64_t exp;
    int level;
    float rate;
    int64_t cur, bar, max;
  } cases[] = {
      {-1, 1, -0.01f, -1, -1, 100}, {0, 1, 0, 0, 0, 100},   {99, 1, 0.99f, 99, 99, 100}, {100, 2, 0, 0, 0, 200},
      {150, 2, 0.25f, 50, 50, 200}, {300, 3, 0, 0, 0, 300}, {600, 3, 1, 300, 300, 300},  {700, 3, 1, 400, 300, 300},
  };
  for (auto& c : cases) {
    for (auto grade : {None, C}) EXPECT_EQ(table->GetLevel("", c.exp, grade), c.level) << c.exp;
    EXPECT_EQ(table->GetExpRate(c.exp, C), c.rate) << c.exp;
    EXPECT_EQ(table->GetCurExp("default", c.exp, C), c.cur) << c.exp;
    auto bar = table->calcCurExp(nullptr, c.exp, C);
    EXPECT_EQ(std::tuple(bar.level, bar.cur, bar.max), std::tuple(c.level, c.bar, c.max)) << c.exp;
  }
  EXPECT_EQ(table->GetLevel("", 150, GradeType::B), 3);  // all other levels require nothing for this grade
  EXPECT_EQ(table->GetTotalExp("default", 2, C), 300);
  EXPECT_EQ(table->GetTotalExp("", 2, 0.5f, C), 200);
  // Level 5 is taken as level 3, which starts at 100 + 200.
  EXPECT_EQ(table->GetTotalExp("", 5, 0.0f, C), 300);
  EXPECT_EQ(table->GetReqExp("default", 9, C), 300);
  // A curve without levels gives level 0 and counts as complete, but an unknown id throws.
  EXPECT_EQ(table->GetLevel("empty", 5, C), 0);
  EXPECT_EQ(table->GetExpRate("empty", 5, C), 1);
  EXPECT_THROW(table->GetLevel("gone", 5, C), Error);
}

TEST(LevelTable, GainingStopsAtTheLastLevel) {
  auto table = levels();
  // Here exp is a total. 250 + 1000 passes the end, so newExp stops at 300, the start of level 3,
  // while gained still reports 1000.
  struct Case {
    int level;
    int64_t exp, gain;
    int newLevel;
    int64_t newExp, gained;
    bool isLevelUp;
  } cases[] = {
      {1, 50, 50, 2, 100, 50, true},      {1, 50, 60, 2, 110, 60, true},  {2, 250, 10, 2, 260, 10, false},
      {2, 250, 1000, 3, 300, 1000, true}, {3, 400, 50, 3, 400, 0, false},
  };
  for (auto& c : cases) {
    auto info = table->applyGainExp("default", c.level, c.exp, c.gain, None);
    EXPECT_EQ(std::tuple(info->newLevel, info->newExp, info->gainExp, info->isLevelUp),
              std::tuple(c.newLevel, c.newExp, c.gained, c.isLevelUp));
  }
}

TEST(LevelTable, ConvertsCharactersToAnotherCurve) {
  auto table = levels();
  TeamTable team;
  team.expTableId = "default";
  team.exp = 150;
  EXPECT_FALSE(table->CheckAndConvertExpOld(team, "default"));
  EXPECT_TRUE(table->CheckAndConvertExpOld(team, "wide"));
  // 50 of 200 is a quarter of level 2, and 200 + 400 / 4 is 300.
  EXPECT_EQ(team.exp, 300);
  EXPECT_EQ(team.expTableId, "wide");
  team.exp = 1;
  EXPECT_TRUE(table->CheckAndConvertExpOld(team, "default"));
  // 1 of 200 equals half a point of 100, which must not be lost.
  EXPECT_EQ(team.exp, 1);

  // A character that was converted from "monster" to "monsterV2" gets its backup, and what it has gained since then.
  table = loadTable<LevelTable>("monster\n,1,100\n,2,200\nmonsterV2\n,1,200\n,2,400\nnow\n,1,10\n,2,20\n,3,30\n",
                                "monster\n,1,100\n,2,200\nmonsterV2\n,1,200\n,2,400\nnow\n,1,10\n,2,20\n,3,30\n");
  team.expTableId = "monsterV2";
  team.exp = 107;
  int64_t gained = 0;
  // The backup of 50 is half of level 1, or 100 on "monsterV2", so 107 means 7 gained since. The
  // sum of 57 lies past 30, where level 3 of "now" starts.
  EXPECT_TRUE(table->CheckAndConvertExpNew(team, "now", 50, gained));
  EXPECT_EQ(gained, 7);
  EXPECT_EQ(team.exp, 57);
  EXPECT_EQ(team.level, 3);
}

TEST(MonsterLevelExpTable, HasALevelZero) {
  // Lines with no level or with -1 are dropped.
  auto table = loadTable<MonsterLevelExpTable>("0,5\n,7\n-1,8\n2\n", "0,5\n2,0\n");
  EXPECT_EQ(table->getExp(0), 5);
  EXPECT_EQ(table->getExp(1), 0);
}

}  // namespace
}  // namespace KelvoBattleLib
