/*
 * Tests the life of a shop in a test world, the requests of its players and the price rules. Hooks
 * are lambdas that count or record their calls, so the tests can tell a request refused by the
 * shop itself from one refused by the server's hook.
 */
#include "KelvoBattleLib/battle/EventShop.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/messages/stores/EventShopMessages.h"

namespace KelvoBattleLib {
namespace {

class EventShops : public WithBattle {
 protected:
  // Opens a shop for all players, which lasts 3 seconds unless the test says otherwise.
  Ref<EventShop> open(EventShop::Hooks hooks = {}, uint32_t timeLeft = 3) {
    return EventShop::open(*world,
                           {.shopType = EventShop::ShopType::ManagerProduct, .npcID = "npc01", .timeLeft = timeLeft},
                           {1, 0, 2}, 90, std::move(hooks));
  }
  bool isInWorld(const EventShop& shop) const { return world->findEntity(shop.getUid()); }

  EventShop_Enter enter;
  EventShop_Leave leave;
  EventShop_RefreshItemList refresh;
  EventShop_BuyItem buy;
};

TEST_F(EventShops, StayOpenForALimitedTime) {
  float delay = 0;
  // Must listen before open(), which raises the event while it adds the shop.
  auto subscription =
      world->events.onEntityAdded.listen([&](Entity&, const EntitySpawn& spawn) { delay = spawn.delay; });
  int destroyed = 0;
  auto shop = open({.onDestroy = [&](EventShop&) { ++destroyed; }});
  EXPECT_EQ(delay, 2);
  EXPECT_EQ(shop->ID(), format("npc01_{0}", shop->getUid()));
  EXPECT_EQ(shop->FieldID(), "field");
  EXPECT_FALSE(shop->IsPrivate());
  EXPECT_EQ(shop->syncRange(), EntitySyncRange::Near);
  // The default ShopType is None, which isn't sent to players.
  EXPECT_EQ(EventShop::GetSyncRangeByShopType({}), EntitySyncRange::None);

  shop->Enter(7, enter);
  // Five frames of 0.5 make 2.5 seconds, counted as 2 whole ones. The sixth frame reaches 3 and
  // the shop goes.
  step(0.5f, 5);
  EXPECT_TRUE(isInWorld(*shop));
  step(0.5f);
  EXPECT_FALSE(isInWorld(*shop));
  EXPECT_EQ(destroyed, 1);
  // The test still holds the shop, so it can see that removal has emptied the set of players.
  EXPECT_FALSE(shop->IsEntered(7));

  auto other = open({}, 2);
  step(5);
  EXPECT_TRUE(isInWorld(*other));  // each frame counts one second at most
  // The first frame left 4 seconds uncounted, so a frame of length 0 is enough to reach an age of
  // 2.
  step(0);
  EXPECT_FALSE(isInWorld(*other));
}

TEST_F(EventShops, ServeOnlyPlayersInside) {
  int asked = 0;
  // One shop has no hooks and agrees to everything from players inside; the other leaves the
  // decision to its hooks.
  auto plain = open();
  auto strict = open({.onRefreshItems = [&](auto&, auto, auto&) { return ++asked, false; },
                      .onBuyItem = [&](auto&, uint64_t client, auto&) { return ++asked, client == 7; }});
  for (auto& shop : {plain, strict}) {
    EXPECT_FALSE(shop->RefreshItems(7, refresh));
    EXPECT_FALSE(shop->BuyItem(7, buy));
    EXPECT_TRUE(shop->Enter(7, enter));
  }
  // Player 7 was outside for the first requests, so they failed before reaching a hook.
  EXPECT_EQ(asked, 0);
  EXPECT_TRUE(plain->RefreshItems(7, refresh));
  EXPECT_TRUE(plain->BuyItem(7, buy));
  EXPECT_FALSE(strict->RefreshItems(7, refresh));
  EXPECT_TRUE(strict->BuyItem(7, buy));
  EXPECT_EQ(asked, 2);
}

TEST_F(EventShops, ReportEachPlayerThatLeaves) {
  std::vector<std::pair<uint64_t, bool>> left;
  auto shop = open({.onLeave = [&](EventShop& from, uint64_t client, EventShop_Leave* message) {
    left.emplace_back(client, message);
    // The inner call passes a message, so the hook runs once more for this player and doesn't
    // recurse further.
    if (!message) from.Leave(client, leave);  // changes the set of players while it is visited
  }});
  for (uint64_t client : {7, 8, 9}) shop->Enter(client, enter);
  EXPECT_TRUE(shop->Leave(7, leave));
  EXPECT_FALSE(shop->IsEntered(7));
  EXPECT_TRUE(shop->Leave(7, leave));  // a second time is harmless
  // Forgets the two reports about player 7.
  left.clear();
  shop->Leave();
  // The inner report of each player comes between the two outer ones, hence the pairs: false
  // stands for the null message of the general Leave(), true for the nested call.
  EXPECT_EQ(left, (std::vector<std::pair<uint64_t, bool>>{{8, false}, {8, true}, {9, false}, {9, true}}));
  EXPECT_FALSE(shop->IsEntered(8));
}

TEST(EventShopDefinition, RefreshesCostMoreUntilNoneIsLeft) {
  constexpr int none = std::numeric_limits<int>::max();
  // Covers both edges of the table: -1 and 3 are the nearest counts without a price.
  const std::pair<int, int> costs[] = {{-1, none}, {0, 0}, {1, 100}, {2, 200}, {3, none}};
  for (auto [count, cost] : costs) EXPECT_EQ(EventShopDefinition::GetCalcRefreshCrystalCost(count), cost) << count;

  // A new item has no store ID and so isn't valid, though its 3 purchases are all left. At 0 it
  // counts as bought and is no longer usable.
  EventShopDefinition::Item item;
  EXPECT_FALSE(item.IsValid());
  EXPECT_TRUE(item.Usable());
  EXPECT_FALSE(item.HaveBought());
  item.buyableCount = 0;
  EXPECT_FALSE(item.Usable());
  EXPECT_TRUE(item.HaveBought());
}

}  // namespace
}  // namespace KelvoBattleLib
