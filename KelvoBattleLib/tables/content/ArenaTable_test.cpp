/*
 * Loads arenas from raw JSON in strict mode, sends them through the binary form, and then checks
 * the reward lookup and the table check on the result, so both forms of ArenaTable::sync() are
 * covered.
 */
#include "KelvoBattleLib/tables/content/ArenaTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

struct Arena : WithTables {};

TEST_F(Arena, ReturnsTheRewardOfTheBracketForARank) {
  auto* loader = DataSet::GetLoader("ArenaTable");
  DataProviders from;
  from.text = [](auto, auto) {
    return R"({"datas": {"single": {"arenaType": "single", "rankRewards": [{"rank": -1, "reward": "z"},
        {"rank": 10, "reward": "a"}, {"rank": 100, "reward": "b"}, {"rank": 1000, "reward": "c"}]},
        "team": {"arenaType": "team", "rankRewards": []}}})";
  };
  auto raw = loader->loadFromRawFiles(from, true);
  EXPECT_FALSE(raw->broken);
  auto stored = make<ArenaTable>();
  fromBytes(toBytes(*raw), *stored);
  auto table = put(stored);

  auto reward = [&](uint32_t rank) { return table->getRankRewardInfo("single", rank)->reward; };
  // Covers both sides of the limit at 10, a rank beyond the last bracket, and the largest rank,
  // which would be -1 as a signed number. The bracket of -1 must not match any of them.
  const std::pair<uint32_t, const char*> cases[] = {{1, "a"}, {10, "a"}, {11, "b"}, {5000, "c"}, {4294967295u, "c"}};
  for (auto [rank, id] : cases) EXPECT_EQ(reward(rank), id) << rank;
  EXPECT_FALSE(table->getRankRewardInfo("single", 0));
  EXPECT_FALSE(table->getRankRewardInfo("team", 1));
  EXPECT_FALSE(table->getRankRewardInfo("guild", 1));

  // Leaves out only "b", so just the bracket of rank 100 is reported.
  put<RewardTable>("a\nc\nz\n");
  LogLines log;
  EXPECT_TRUE(table->CheckTableError());
  EXPECT_THAT(log.take(), testing::ElementsAre("E ArenaReward is invalid. ArenaType:single Rank:100 Reward:b"));
}

}  // namespace
}  // namespace KelvoBattleLib
