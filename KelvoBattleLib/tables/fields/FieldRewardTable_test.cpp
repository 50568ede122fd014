/*
 * Loads small reward tables from text and checks lookups by rank, the errors logged for unknown
 * rewards, and the text written back after a round trip. A last test checks which achievement
 * tasks the rows of ResourceTable give for each job.
 */
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

struct FieldRewards : WithItems {
  static std::string ids(const FieldRewardTable::Rewards& rewards) {
    return join(rewards.convertAll([](auto& reward) { return reward->id; }), ",");
  }
};

TEST_F(FieldRewards, AreFoundByRank) {
  put<RewardTable>("all\ntop\n,Item,HPPotion_01,1\nthird\ntenth\n");
  // Makes the only item of `top` count as a potion, so that IsIncluded() has something to find.
  asMutable(Ptr<const RewardItem>(Data::row<RewardTable>("top")->items[0].get())).itemType = potion;
  LogLines log;
  // The second line with rank -1 replaces `old` by `all`, the line with rank 5 has no reward and
  // is dropped, and `,1,1,top` still belongs to difficulty 3 because its first cell is empty.
  auto table = put<FieldRewardTable>(
      "den,1,3,third\n,,10,tenth\n,,-1,old\n,,-1,all\n,,5\n,,1,top\nden,2,,\nden,3,-1,gone\n,1,1,top\ncave,1,-1,all\n");
  EXPECT_THAT(log.take(), ElementsAre("E rankreward is null den 2 0 ", "E commonreward is null den 3 gone"));
  std::string byRank;
  for (int rank : {0, 1, 2, 3, 4, 10, 11}) {
    auto reward = table->GetRewardByRank("den", 1, rank);
    byRank += format("{0}:{1} ", rank, reward ? reward->id : "-");
  }
  EXPECT_EQ(byRank, "0:- 1:top 2:third 3:third 4:tenth 10:tenth 11:- ");
  // The order is that of the lines, since rewards are collected before the ranks are sorted. The
  // second `top` comes from difficulty 3.
  EXPECT_EQ(ids(table->GetFieldRewards("den")), "all,third,tenth,top,top");
  EXPECT_TRUE(table->GetFieldRewards("sea").isAbsent());
  EXPECT_EQ(ids(table->GetRewardsByRank("den", 1, 2)), "all,third");
  // Difficulty 3 has a row but no reward for rank 11, so the list is empty. Difficulty 4 has no
  // row, so it is absent.
  EXPECT_FALSE(table->GetRewardsByRank("den", 3, 11).isAbsent());
  EXPECT_TRUE(table->GetRewardsByRank("den", 4, 1).isAbsent());
  EXPECT_FALSE(table->GetCommonReward("den", 2));
  EXPECT_TRUE(table->IsIncluded("den", row(potion)));
  EXPECT_FALSE(table->IsIncluded("cave", row(potion)));
  EXPECT_FALSE(table->IsIncluded("sea", row(potion)));
}

TEST_F(FieldRewards, RoundTripInBinaryForm) {
  put<RewardTable>("all\ntop\n");
  // The common reward moves to the line with the key, and the line without a reward disappears.
  auto table = loadTable<FieldRewardTable>("den,1,1,top\n,,-1,all\n,2,,,\n", "den,1,-1,all\n,,1,top\n");
  EXPECT_EQ(table->GetCommonReward("den", 1)->id, "all");
}

TEST(ResourceTable, AchievementTasksDependOnTheJob) {
  auto table = loadTable<ResourceTable>("ore,,,,,,,,,Mining\nherb,,,,,,,,,Alchemy\nfish,,,,,,,2,fishing,Fishing,3,4\n",
                                        "ore,,,,0,0,,3,harvest,Mining,1,1\nherb,,,,0,0,,3,harvest,Alchemy,1,1\n"
                                        "fish,,,,0,0,,2,fishing,Fishing,3,4\n");
  std::string counted;
  for (auto [id, row] : table->GetAll())
    counted += format("{0}: {1} {2}, ", id, row->getAchievementTask(), row->getAchievementTaskWithLevel());
  EXPECT_EQ(counted, "ore: MineAny Mine, herb: HarvestAny Harvest, fish: FishGetAny FishGetGrade, ");
}

}  // namespace
}  // namespace KelvoBattleLib
