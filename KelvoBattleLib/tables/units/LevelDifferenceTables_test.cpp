/*
 * Checks the choice of row and rate for level differences, and the reading of class factors that
 * continue over several lines.
 */
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"

#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

TEST(LevelDifferReduceTable, DependsOnAttackerAndTarget) {
  // The second row has no level difference and still counts, as the row for 0.
  auto table = loadTable<LevelDifferReduceTable>("3,0.3,0.4,120%,130%\n,0.5\n-10,10%,20%,30%,-1\n",
                                                 "3,0.3,0.4,120%,130%\n0,0.5,0%,0%,0%\n-10,10%,20%,30%,-1\n");
  // The 120% rate is cut to 1 while the 130% crowd control rate stays 1.3. Differences 40, -25 and
  // -1 have no row and exercise the fallback.
  const struct {
    int lvDiff;
    bool attacker, target;
    float reduce, ccRate;
  } cases[] = {{3, true, false, 0.4f, 1.3f}, {3, false, true, 1, 1.3f},    {40, true, true, 0.3f, 1.3f},
               {0, false, false, 0.5f, 0},   {-25, true, false, 0.2f, -1}, {-1, false, true, 0.3f, -1}};
  for (auto& c : cases) {
    EXPECT_FLOAT_EQ(table->getReduce(c.lvDiff, c.attacker, c.target), c.reduce) << c.lvDiff;
    EXPECT_FLOAT_EQ(table->getCCRate(c.lvDiff), c.ccRate) << c.lvDiff;
  }
  LevelDifferReduceTable none;
  EXPECT_EQ(none.getReduce(-1, true, true), 0);
  EXPECT_EQ(none.getCCRate(1), 0);
}

TEST(DamageClassAdTable, ReadsRowsOfSeveralLines) {
  // The entry with 7 but no defender ends the first line's list, so Bear is ignored. Ox and Cat
  // from the continuation line bring the total to five.
  auto table = loadTable<DamageClassAdTable>("Saint,Archer,1.5,Crusader,,Wolf,2,,7,Bear,3\n,Ox,4,Cat,5\nArcher\n",
                                             "Saint,Archer,1.5,Crusader,0,Wolf,2,Ox,4,Cat,5\nArcher\n");
  EXPECT_EQ(table->Get("Saint")->items.size(), 5);
  EXPECT_EQ(table->Get("Saint")->GetClassInfo(RaceType("Cat"))->dmgRate, 5);
  EXPECT_FALSE(table->Get("Saint")->GetClassInfo(RaceType("Bear")));
  expectOnWire<ReduceData, DamageClassData, DefenderHitRate>();
}

}  // namespace
}  // namespace KelvoBattleLib
