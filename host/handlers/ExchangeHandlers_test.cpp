#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, SellerTakesBackMoreMaterialsThanTheBagHasSlots) {
  constexpr int many = 500;
  auto ore = parseEnum<ItemType>("Copper_Ore");
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  host->loop.post([=, this] {
    auto& ann = *host->accounts.character(id);
    ann.inventory->setMaterial(ore, many);
    ann.team->gold = 1'000'000;
  });
  Exchange_Register offer;
  offer.itemType = ore;
  offer.count = many;
  offer.price = 9'999;  // too much for the server to buy them
  Exchange_Cancel cancel;
  cancel.exchangeUid = client->ask(offer)->exchange->Id;
  EXPECT_EQ(client->ask(cancel)->material->num, many);
}

}  // namespace host
