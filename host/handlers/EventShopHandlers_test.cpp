#include "host/HostChecks.h"
#include "host/Sales.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/messages/stores/EventShopMessages.h"

namespace host {

TEST_F(LocalServer, EventShopHasTheSameOffersAfterTheCampWasEmpty) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  auto enter = [&] {
    EventShop_Enter visit;
    visit.shopID = host->loop.call([&]() -> Text {
      openEventShop(*host);
      auto& world = host->fieldOf(id)->simulation().world();
      for (int i = 0; i < world.getEntityCount(); ++i)
        if (auto shop = world.getEntity(i).as<EventShop>()) return shop->ID();
      return "";
    });
    return client->ask(visit);
  };
  EventShop_RefreshItemList other;
  other.shopID = enter()->shopID;
  client->ask(other);
  lead(*client, id, "forest");
  host->loop.skip(0.1f);
  lead(*client, id, "camp");
  auto shop = enter();
  EXPECT_NE(shop->shopID, other.shopID);
  EXPECT_EQ(shop->refreshCount, 1);
}

}  // namespace host
