/*
 * Tries to gain or lose things by storing them and by sending them to another character. The first
 * test moves potions back and forth with counts just inside and just outside the limits, the
 * second sends one sword from Ann to Bea. Both compare the amounts on the server with what the
 * replies claim or what was there before.
 */
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/items/WarehouseMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/StorageRules.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, StorageCannotCreateThings) {
  using enum WAREHOUSE_ACTION_TYPE;
  const auto potion = parseEnum<ItemType>("HPPotion_01");
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  auto& bag = *team->inventory;
  int owned = int(bag.countMaterial(potion));
  auto move = [&](WAREHOUSE_ACTION_TYPE way, int count) {
    WarehouseMaterial request;
    request.actionType = way;
    request.item_id = potion;
    request.count = count;
    auto reply = client->ask(request);
    // Checked for every move that succeeds: things may change sides, but their sum has to stay
    // what the character owned at the start.
    EXPECT_EQ(reply->inven_count + reply->warehouse_count, owned);
    return reply->warehouse_count;
  };
  EXPECT_EQ(move(TO_WAREHOUSE, 3), 3);
  // After 3 have been stored, owned - 3 are left in the bag, so owned - 2 is one too many. With 10
  // potions that means asking for 8 of 7.
  for (int count : {-1, 0, owned - 2}) EXPECT_THROW(move(TO_WAREHOUSE, count), Error) << count;
  // The warehouse holds 3, so 4 is one too many. The next line also shows that these attempts
  // moved nothing, since 2 remain after taking 1.
  for (int count : {-1, 0, 4}) EXPECT_THROW(move(TO_INVENTORY, count), Error) << count;
  EXPECT_EQ(move(TO_INVENTORY, 1), 2);

  auto store = [&](uint64_t id) {
    WarehouseItem request;
    request.actionType = TO_WAREHOUSE;
    request.item_id = id;
    client->ask(request);
  };
  EXPECT_THROW(store(99), Error) << "unknown item";
  EXPECT_THROW(store(bag.equips.first()->Id), Error) << "the hero wears it";
}

TEST_F(LocalServer, SendingAnItemToAnotherCharacterCostsWrappingPaper) {
  auto client = guest(5);
  // Both characters are created by the same client and so share an account, but only Ann is played
  // and can send.
  auto beaId = create(*client, "Bea")->teamId;
  auto annId = play(*client, create(*client, "Ann")->teamId)->Id();
  auto team = [&](uint64_t id) -> TeamInfo& { return *host->accounts.character(id); };
  host->loop.call([&] {
    // The sword gets the id 1, which the parcel below refers to, and is put straight into the
    // warehouse.
    auto sword = make<ItemSchema>(1, annId);
    sword->type = int(parseEnum<ItemType>("Crusader_Weapon_01"));
    team(annId).warehouse->addItem(sword);
  });
  WarehouseSendItem parcel;
  parcel.charNid = beaId;
  parcel.itemId = 1;
  using enum WarehouseSendItem::eResultState;
  // Because of the using line above, Error is a state of the reply here and not the exception that
  // other tests expect.
  EXPECT_EQ(client->ask(parcel)->resultState, Error) << "there is no paper";
  // Two sheets for one successful parcel: the one left at the end shows that the failed attempt
  // afterwards cost nothing.
  host->loop.call([&] { team(annId).inventory->addMaterial(StorageRules::wrappingPaper, 2); });
  EXPECT_EQ(client->ask(parcel)->resultState, Ok);
  EXPECT_EQ(client->ask(parcel)->resultState, Error) << "the item is gone";
  host->loop.call([&] {
    EXPECT_TRUE(team(beaId).warehouse->findItem(1));
    EXPECT_EQ(team(annId).inventory->countMaterial(StorageRules::wrappingPaper), 1);
  });
}

}  // namespace host
