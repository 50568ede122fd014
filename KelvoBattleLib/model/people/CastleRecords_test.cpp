/*
 * Checks which bids keep a place, what guilds pay for them and what the stored row's condition
 * looks like.
 */
#include "KelvoBattleLib/model/people/CastleRecords.h"

#include <gtest/gtest.h>

#include <map>

namespace KelvoBattleLib {
namespace {

TEST(CastleInfo, GivesItsPlacesToTheHighestBids) {
  // Without an owner there are four places: in the third case 25 pushes out 10, which leaves 20 as
  // the lowest, so 21 is needed next.
  const struct {
    uint64_t owner;
    std::vector<int> bids;  // by guilds 1, 2, 3 …
    List<int> left;
    int lowest;
  } cases[] = {
      {0, {10, 20, 30}, {30, 20, 10}, 1},
      {0, {10, 20, 30, 40}, {40, 30, 20, 10}, 11},
      {0, {10, 20, 30, 40, 25}, {40, 30, 25, 20}, 21},
      {9, {10, 20}, {20, 10}, 1},
      {9, {10, 20, 30, 40}, {40, 30, 20}, 21},
      {9, {30, 20, 10, 10}, {30, 20, 10}, 11},
  };
  for (auto& c : cases) {
    CastleInfo castle;
    castle.ownerId = c.owner;
    std::map<uint64_t, int> paid;
    uint64_t guild = 0;
    // A payment comes as a negative change, so paid ends up with what a guild has spent.
    for (int bid : c.bids) castle.AddBid(++guild, bid, [&](uint64_t id, int change) { paid[id] -= change; });
    EXPECT_EQ(castle.bids.convertAll(&CastleBattleBid::bid), c.left);
    EXPECT_EQ(castle.GetMinBidPrice(), c.lowest);
    // Guilds that lost their place must have got everything back.
    for (auto [id, price] : paid) EXPECT_EQ(price, castle.Find(id) ? castle.Find(id)->bid : 0) << id;
  }
}

TEST(CastleInfo, LetsGuildsChangeTheirBids) {
  CastleInfo castle;
  List<int> changes;
  auto charge = [&](uint64_t, int change) { changes.add(change); };
  // The second 50 changes nothing and isn't charged; going back to 20 refunds 30.
  for (int bid : {20, 50, 50, 20}) castle.AddBid(1, bid, charge);
  castle.AddBid(0, 99, charge);
  EXPECT_EQ(changes, (List<int>{-20, -30, 30}));
  EXPECT_EQ(castle.GetBidGuildNid(0), 1u);
  EXPECT_EQ(castle.GetBidGuildNid(-1), 0u);
  EXPECT_EQ(castle.GetBidPrice(1), 0);
}

TEST(CastleSchema, EscapesTheIdInItsCondition) {
  EXPECT_EQ(CastleSchema::BuildUniqueWhere("keep' OR '1"), R"("castleId" = 'keep'' OR ''1')");
}

}  // namespace
}  // namespace KelvoBattleLib
