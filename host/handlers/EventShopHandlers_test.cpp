/*
 * Checks the event shop through a client of a local server: what a refresh costs, how much of an
 * offer can be bought, and what stays the same in another shop or channel. The tests call enter(),
 * which opens the shop on the server's loop and returns its offers, and then send requests with
 * that shop's ID.
 */
#include "host/HostChecks.h"
#include "host/Sales.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/messages/stores/EventShopMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"

namespace host {
namespace {

// Ann is in the camp, where the event shop opens.
struct EventShopRequests : LocalServer {
  // Runs after the members below have been set, so Ann is already playing. The client is declared
  // before the id, whose initialiser uses it.
  EventShopRequests() { client->ask(EnterBattleState()); }
  Ref<EventShop_Enter::Result> enter() {
    EventShop_Enter visit;
    // Reads the ID on the server's loop, from the entities in the player's current field.
    visit.shopID = host->loop.call([this]() -> Text {
      openEventShop(*host);
      auto& world = host->fieldOf(id)->simulation().world();
      for (int i = 0; i < world.getEntityCount(); ++i)
        if (auto shop = world.getEntity(i).as<EventShop>()) return shop->ID();
      return "";
    });
    return client->ask(visit);
  }
  std::unique_ptr<PlainClient> client = guest(5);
  uint64_t id = play(*client, create(*client, "Ann")->teamId)->Id();
};

TEST_F(EventShopRequests, SeeTheSameOffersAfterTheCampWasEmpty) {
  EventShop_RefreshItemList other;
  other.shopID = enter()->shopID;
  client->ask(other);
  lead(*client, id, "forest");
  host->loop.skip(0.1f);
  lead(*client, id, "camp");
  auto shop = enter();
  // The camp has a new shop by now, but the refresh made in the first one still counts.
  EXPECT_NE(shop->shopID, other.shopID);
  EXPECT_EQ(shop->refreshCount, 1);
  auto isNews = [](auto& message) { return message && message->typeCode() == EventShop_Create::Code; };
  EXPECT_EQ(std::ranges::count_if(client->others, isNews), 1) << "the shop must be announced once";
}

TEST_F(EventShopRequests, PayForNewOffersAfterTheFirstOnes) {
  auto crystals = [this] { return host->loop.call([this] { return host->findTeam(id)->team->cash->cash_free; }); };
  // The first refresh is free, the second takes 100 and leaves 99, too few for the third.
  host->loop.call([this] { host->findTeam(id)->team->cash->cash_free = 199; });
  auto first = enter();
  EventShop_RefreshItemList other;
  other.shopID = first->shopID;
  auto second = client->ask(other);
  EXPECT_NE(second->shopItems[0]->storeId, first->shopItems[0]->storeId);
  EXPECT_EQ(crystals(), 199);
  EXPECT_TRUE(client->ask(other)->success);
  EXPECT_EQ(crystals(), 99);
  EXPECT_FALSE(client->ask(other)->success) << "costs 200 crystals";
}

TEST_F(EventShopRequests, BuyOnlyWhatIsLeft) {
  auto offers = enter();
  host->loop.call([this] { host->findTeam(id)->team->team->gold = 100'000; });
  EventShop_BuyItem purchase;
  purchase.shopID = offers->shopID;
  purchase.storeId = "pedlar_potion";
  purchase.amount = 2;
  // Three are on offer: after two, one is left, so a second purchase of two asks for too many.
  EXPECT_EQ(client->ask(purchase)->selectableCount, 1);
  EXPECT_EQ(client->ask(purchase)->result, BuyItem::ResultType::Restricted);
}

TEST_F(EventShopRequests, FindTheSameOffersInEachChannel) {
  auto ann = std::exchange(client, guest(6));  // Ann stays in the first channel
  id = play(*client, create(*client, "Ben")->teamId)->Id();
  host->loop.call([this] { host->findTeam(id)->team->team->gold = 100'000; });
  client->ask(EnterBattleState());
  // Buying three in channel 1 uses up Ben's share, so the same purchase in channel 0 is refused.
  for (auto [channel, result] : {std::pair(1, BuyItem::ResultType::Ok), {0, BuyItem::ResultType::Restricted}}) {
    ChangeFieldChannel change;
    change.newChannelNumber = channel;
    client->ask(change);
    client->ask(EnterBattleState());
    EventShop_BuyItem purchase;
    purchase.shopID = enter()->shopID;
    purchase.storeId = "pedlar_potion";
    purchase.amount = 3;
    EXPECT_EQ(client->ask(purchase)->result, result) << channel;
  }
}

}  // namespace
}  // namespace host
