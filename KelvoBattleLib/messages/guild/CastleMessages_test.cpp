/*
 * Checks GetMinBidPrice() on castles with and without an owner, from an empty bid list to a full
 * one.
 */
#include "KelvoBattleLib/messages/guild/CastleMessages.h"

#include <gtest/gtest.h>

namespace KelvoBattleLib {
namespace {

TEST(CastleStateNotify, FindsTheLowestBidThatGetsAPlace) {
  // Bids of 50, 20, 70 and 40 fill the four places, so the next one must beat 20 with 21. Under an
  // owner, three rival bids are enough to fill them.
  struct {
    bool owned;
    std::vector<int> bids;
    int lowest;
  } cases[] = {
      {false, {}, 1}, {false, {50, 20, 70}, 1}, {false, {50, 20, 70, 40}, 21},
      {true, {}, 1},  {true, {5, 30, 10}, 1},   {true, {5, 30, 10, 60}, 11},  // the owner's bid of 5 doesn't count
  };
  for (auto& [owned, bids, lowest] : cases) {
    CastleStateNotify::Info castle;
    if (owned) castle.ownerGuild = make<GuildSimpleInfo>();
    for (int bid : bids) castle.bidList.add(make<CastleBattleBidDetail>())->bid = bid;
    EXPECT_EQ(castle.GetMinBidPrice(), lowest) << owned << ", " << bids.size() << " bids";
  }
}

}  // namespace
}  // namespace KelvoBattleLib
