/*
 * Checks the showdown rules, reward lookups and a DatingTable with tables built in memory or read
 * from short texts. The fixture adds rank brackets and changes some tiers, and the tests then
 * query them by rank and rating. The log test edits a tier between two table checks, so its steps
 * depend on their order.
 */
#include "KelvoBattleLib/tables/content/ShowDownTables.h"

#include <gmock/gmock.h>

#include <limits>

#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/content/DatingTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

class ShowDown : public WithItems {
 protected:
  ShowDown() {
    // A bracket's rank is the last one it covers: ranks 2 and 3 both get the potion, rank 10 gets
    // the item without a row, and rank 11 is past the last bracket and gets nothing.
    for (auto [rank, reward] : {std::pair{1, ore}, {3, potion}, {10, unknown}}) {
      auto& bracket = asMutable(rules.rankRewards.add(make<ShowDownSingleRankReward>()));
      bracket.rank = rank;
      bracket.rewardItemType = reward;
    }
    for (auto [at, type] : {std::pair{1, RankTierType::Silver}, {2, RankTierType::Gold}}) tier(at).tier = type;
    tier(0).rewardItemType = hat;
    tier(1).rewardItemType = unknown;
  }
  ShowDownSingleTierData& tier(int at) { return asMutable(rules.tiers[at]); }
  ShowDownSingleTable rules;
};

TEST_F(ShowDown, RewardsRanksAndRatings) {
  const std::pair<int, ItemType> ranks[] = {{0, ItemType::None}, {1, ore},      {2, potion},
                                            {3, potion},         {10, unknown}, {11, ItemType::None}};
  for (auto [rank, reward] : ranks) EXPECT_EQ(rules.GetByRank(rank), reward) << rank;

  using enum RankTierType;
  const std::pair<int, RankTierType> ratings[] = {{99, Unranked}, {100, Bronze}, {199, Bronze}, {200, Silver},
                                                  {299, Silver},  {300, Gold},   {5000, Gold}};
  for (auto [rating, tier] : ratings) EXPECT_EQ(rules.GetTier(rating, true).first, tier) << rating;
  // A rating of 50 is below the first limit of 100; the flag decides between no tier and the
  // lowest one.
  EXPECT_FALSE(rules.GetTier(50, true).second);
  EXPECT_EQ(rules.GetTier(50, false).second, rules.tiers[0]);
  // Tier rewards add up: 250 passes the limits 100 and 200, so the hat of tier 0 is still granted
  // in Silver.
  EXPECT_EQ(rules.GetRankingRewards(2, 250), (List{potion, hat}));  // without the item that has no row
  EXPECT_EQ(rules.GetRankingRewards(0, 100), List{hat});
  EXPECT_TRUE(rules.GetRankingRewards(0, 99).isEmpty());
  rules.tiers.clear();
  EXPECT_EQ(rules.GetTier(500, false).first, Unranked);

  EXPECT_EQ(rules.GetDropBoxTime(2), 90);
  EXPECT_EQ(rules.GetDropBoxTime(3), std::numeric_limits<float>::max());
  EXPECT_TRUE(rules.dropBoxBuffs.contains(rules.pickDropBoxBuff()));
}

TEST_F(ShowDown, LogsRewardsWithoutARow) {
  LogLines log;
  rules.OnPostLoadData(true);
  EXPECT_TRUE(rules.CheckTableError());  // checks only the first tier with a reward
  EXPECT_THAT(log.take(), ElementsAre("E ShowDownSingle Rank RewardItemType is invalid. ranking:10 RewardItemType:6"));
  // Tier 1 has had an unknown item all along, unreported because tier 0 had a valid one. Now tier
  // 0 is the one named.
  tier(0).rewardItemType = unknown;
  EXPECT_TRUE(rules.CheckTableError());
  EXPECT_THAT(log.take(),
              ElementsAre("E ShowDownSingle Tier RewardItemType is invalid. limitRating:100 RewardItemType:6"));
}

TEST_F(ShowDown, ScalesPointsByTheNumberOfPlayers) {
  std::string csv = "1,10,1000,3,0\n5,0,0,0,0.35\n";
  // The row for rank 1 holds the points and the row for 5 players the share 0.35: 10, 1000 and 3
  // become 3.5, 350 and 1.05, rounded up to 4, 350 and 2.
  auto rewards = loadTable<ShowDownSingleBattleRewardTable>(csv, csv);
  auto won = rewards->GetBattleRewards(1, 5);
  EXPECT_EQ(std::tuple(won.topaz, won.gold, won.skylight), std::tuple(4, 350, 2));
  EXPECT_EQ(rewards->GetBattleRewards(1, 6).gold, 0);
  EXPECT_EQ(rewards->GetBattleRewards(2, 5).gold, 0);

  csv = "1,a\n3,b\n10,c\n";
  auto guilds = loadTable<GuildPvPRankRewardTable>(csv, csv);
  // Rank 11 is past the last row and still gets that row's reward, unlike in GetByRank; rank 0
  // gets none.
  EXPECT_FALSE(guilds->getRankReward(0));
  for (auto [rank, reward] : {std::pair{1, "a"}, {2, "b"}, {11, "c"}})
    EXPECT_EQ(guilds->getRankReward(rank)->rewardId, reward);
  EXPECT_TRUE(guilds->CheckTableError());
}

TEST(DatingTable, CooltimeIsNotInTheBinaryForm) {
  expectOnWire<ShowDownSingleTable, DatingTable>();
  auto read = JsonSerialize::deserializeFromJson<DatingTable>(R"({"recommendationCooltime": 5, "duration": 6})");
  EXPECT_EQ(read->recommendationCooltime, 5);
  DatingTable stored;
  // The 5 is lost on the way through bytes, so the new object keeps its default of 1800.
  fromBytes(toBytes(*read), stored);
  EXPECT_EQ(stored.recommendationCooltime, 1800);
  EXPECT_EQ(stored.duration, 6);
  EXPECT_EQ(stored.datingBuffs[1]->units[0]->abilityType, MonsterAbilityType::AttackSpeed);
}

}  // namespace
}  // namespace KelvoBattleLib
