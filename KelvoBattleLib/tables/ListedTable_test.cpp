#include "KelvoBattleLib/tables/ListedTable.h"

#include "KelvoBattleLib/tables/content/BattleStatusTimeTable.h"
#include "KelvoBattleLib/tables/content/LicenseAttrTable.h"
#include "KelvoBattleLib/tables/items/JobTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

TEST(ListedTable, KeepsTheOrderOfItsFile) {
  auto jobs = loadTable<JobTable>("fishing,Icon/a/rod\n,x\nNone\nMINER,Icon/a/pick.jpg,job\n",
                                  "Fishing,Icon/a/rod.png,\nMining,Icon/a/pick.jpg,job\n");
  EXPECT_EQ(jobs->getAt(1), jobs->Get(JobType::Mining));
  EXPECT_FALSE(jobs->Get(JobType::Event));
  EXPECT_THROW(jobs->getAt(2), Error);

  auto attributes = loadTable<LicenseAttrTable>("3,Icon/a/cat\n0,x\n1\n2\n", "3,Icon/a/cat.png\n1,\n2,\n");
  EXPECT_EQ(attributes->getAt(0)->id, 3);
}

TEST(BattleStatusTimeTable, HasItsKeyInTheSecondColumn) {
  auto table = loadTable<BattleStatusTimeTable>(",Battle_WorldBoss,Icon/a/boss\nnote\nnote,Arena\n",
                                                ",Battle_WorldBoss,Icon/a/boss.png\nnote,Arena,\n");
  EXPECT_EQ(table->Get("Battle_WorldBoss")->icon.assetname(), "boss.png");
}

}  // namespace
}  // namespace KelvoBattleLib
