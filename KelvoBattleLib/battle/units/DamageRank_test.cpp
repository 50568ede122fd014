/*
 * Checks the ranks of tied teams, the results for an unknown team and the list of changed entries.
 */
#include "KelvoBattleLib/battle/units/DamageRank.h"

#include <gtest/gtest.h>

namespace KelvoBattleLib {
namespace {

TEST(DamageRank, EqualDamageSharesTheLowerRank) {
  DamageRank rank;
  // Teams 5 (20 + 30) and 6 (60 - 10) reach the 50 of team 8, so three teams tie below the 90 of
  // team 7.
  for (auto [team, dmg] : {std::pair(8, 50.f), {5, 20.f}, {6, 60.f}, {7, 90.f}, {5, 30.f}, {6, -10.f}})
    rank.Add(uint64_t(team), dmg);
  EXPECT_EQ(rank.GetRank(7), 1);
  for (uint64_t team : {5, 6, 8}) EXPECT_EQ(rank.GetRank(team), 4) << team;
  EXPECT_EQ(rank.GetRank(9), -1);
  EXPECT_EQ(rank.Get(9), nullptr);

  auto ids = [&](bool dirtyOnly) {
    return rank.GetListToBroadcast(dirtyOnly).convertAll([](auto& elem) { return elem->teamId; });
  };
  EXPECT_EQ(ids(true), (List<uint64_t>{8, 5, 6, 7}));
  rank.Get(5)->dirty = false;
  EXPECT_EQ(ids(true), (List<uint64_t>{8, 6, 7}));
  EXPECT_EQ(ids(false), (List<uint64_t>{8, 5, 6, 7}));
}

}  // namespace
}  // namespace KelvoBattleLib
