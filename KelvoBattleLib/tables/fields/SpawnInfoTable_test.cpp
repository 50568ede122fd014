/*
 * Checks how spawn rows are read, written back, looked up and validated. Each test builds its
 * table from CSV text in which cells are found by position, so runs of commas skip columns.
 * Loading compares the rows, written out again, with a second text, which shows the defaults and
 * the cells that were dropped. The later tests put the table among other tables because validation
 * looks up races and rewards there.
 */
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

TEST(SpawnInfo, ReadsItsCells) {
  FixedClock clock("UTC-9");
  // The lines starting with "0,more" and "forest,,Warrior" yield no rows, so two of the four
  // remain.
  std::string csv =
      "forest,Wolf,,2,7,grey "
      "wolf,1,2,3,0930;1800+9;930,4,5,6,7,0.5,KillerOnly,r1;;r2,r3,dice,rank,3,10%,TRUE,,,5,MaxHp,"
      "10%\n"
      "0,more,of,it\n"
      "forest,,Warrior\n"
      "forest,Bear,,,,,,,,,,,,,,,,r3\n";
  std::string written =
      "forest,Wolf,None,2,7,grey wolf,1,2,3,0930;1800;-1,4,5,6,7,0.5,KillerOnly,r1;r2;r3,,dice,rank,3,10%,TRUE,None,"
      "MaxHp,10%\n"
      "forest,Bear,None,0,0,,0,0,0,,0,0,0,0,0,Normal,r3,,,,0,0,FALSE,None\n";
  auto rows = readLines<SpawnInfoData>(csv);
  ASSERT_EQ(rows.size(), 2);
  // Times become seconds of the day: 0930 is 9 * 3600 + 30 * 60 = 34200. The three-digit 930 is
  // not accepted as a time and gives -1, but keeps its place in the list.
  EXPECT_EQ(rows[0]->spawnTimeInSecOfDay, (List<int>{34200, 64800, -1}));
  // The empty entry in "r1;;r2" is dropped, and r3 from the next cell joins the same list.
  EXPECT_EQ(rows[0]->rewardIds, (List<Text>{"r1", "r2", "r3"}));
  EXPECT_EQ(rows[0]->buffs.size(), 1);
  EXPECT_EQ(rows[1]->level, 0);
  EXPECT_FALSE(rows[1]->withSkill);

  auto stored = loadTable<SpawnInfoTable>(csv, written);
  EXPECT_EQ(stored->Get("forest.Wolf")->level, 7);
  // The row kept in the table no longer has the spawn times that reading alone delivers.
  EXPECT_TRUE(stored->Get("forest.Wolf")->spawnTimeInSecOfDay.isAbsent());
  EXPECT_EQ(SpawnInfoTable::none().respawndelayMin, 10);
}

struct SpawnInfoTableTest : WithTables {};

TEST_F(SpawnInfoTableTest, FindsRowsByFieldAndRace) {
  auto table = put<SpawnInfoTable>("f,b,,1\nf,A,,2\ng,a\nf,a,,1\n");
  auto races = [](const SpawnInfoTable::Rows& rows) {
    std::string text;
    for (auto& row : rows) text += row->race.rtype();
    return text;
  };
  // This list keeps the order of the lines, while getListOfField below returns the same rows in
  // another order, with A before a and b.
  EXPECT_EQ(races(table->getDatasOfField("f")), "bAa");
  EXPECT_EQ(races(table->getListOfField("f")), "Aab");
  EXPECT_EQ(races(table->getListOfFieldAndGroupId("f", 1)), "ba");
  // Without a field the first matching line wins, so g.a is found before f.a.
  EXPECT_EQ(table->find(RaceType("a"))->fieldId, "g");
  EXPECT_EQ(table->find("f", RaceType("a"))->GetId(), "f.a");
  EXPECT_FALSE(table->find("g", RaceType("b")));
  EXPECT_TRUE(table->exists("f.a"));
}

// Wolf is known but its reward r1 is not; Bear has no reward and is missing from ChrTable. Both
// problems are logged, yet the check still returns true, so the result alone doesn't reveal them.
TEST_F(SpawnInfoTableTest, ReportsUnknownRacesAndRewards) {
  put<ChrTable>("Wolf\n");
  table<RewardTable>();
  auto table = put<SpawnInfoTable>("f,Wolf,,,,,,,,,,,,,,,r1\nf,Bear\n");
  LogLines log;
  EXPECT_TRUE(table->CheckTableError());
  EXPECT_THAT(log.take(), testing::ElementsAre("E [SpawnInfoTable] reward is invalid f.Wolf r1",
                                               "E [SpawnInfoTable] chrData is not exist. RaceType:Bear"));
}

}  // namespace
}  // namespace KelvoBattleLib
