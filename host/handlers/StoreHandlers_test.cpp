/*
 * Checks buying, swapping and reselling shop goods. One test only walks the store table; the
 * others send requests through a client and compare the replies with the host's own records, which
 * they read and change inside host->loop.call. The later tests share a fixture that starts a
 * character with known wealth, so exact balances can be compared. Steps within a test build on
 * each other, so their order matters.
 */
#include "host/BagChecks.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace host {

// Compares whole bundles: ten pieces sold for 100 gold may bring back at most 10 gold each.
// Entries without item data, or with either price not in gold, are skipped because the amounts
// can't be compared.
TEST_F(LocalServer, ResellingGoodsMakesNoProfit) {
  for (auto [id, goods] : Data::table<StoreTable>()->GetAll()) {
    auto item = Data::GetItemData(goods->itemType);
    if (item && goods->priceInfo.paymentType == RewardType::Gold && item->sellPriceType == RewardType::Gold)
      EXPECT_LE(goods->count1 * item->sellPrice, goods->priceInfo.price) << id.str();
  }
}

TEST_F(LocalServer, PriceOfSwappingAPetRisesWhateverTheClientCounts) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto crystals = [&] {
    return host->loop.call([&] { return host->sessions.front()->team->getPoint(RewardType::Crystal); });
  };
  host->loop.call([&] {
    auto& team = *host->sessions.front()->team;
    for (int id : {101, 102}) team.addPet(make<PetSchema>(id, team.Id(), "moonwolf"));
    team.addPet(make<PetSchema>(103, team.Id(), "wolfcub"));
    List<Ref<PointElem>> points;
    // Granted before `before` is read, so the gift doesn't count as a change. It covers the 200
    // crystals spent below.
    team.addPoint(make<PointElem>(RewardType::Crystal, 1000), points);
  });
  auto before = crystals();
  auto swap = [&](uint64_t pet, int count) {
    RebuyItem request;
    request.type = RewardItemType::Pet;
    request.rebuySourceId = pet;
    request.rebuyCount = count;
    // The id of the pet that came out, which the next swap in the chain needs as its source.
    return client->ask(request)->reward->pets[0]->Id;
  };
  EXPECT_THROW(swap(103, 1), Error) << "only pets of the best grades can be swapped";
  auto second = swap(101, 1);
  EXPECT_THROW(swap(second, 1), Error) << "the first price only buys the first swap";
  auto third = swap(second, 2);
  // Only the two successful swaps were paid for, 50 and then 100; the refused ones cost nothing.
  EXPECT_EQ(crystals(), before - 50 - 100);
  // Another pet starts again at 50, and from then on `third` is no longer the latest result.
  swap(102, 1);
  EXPECT_THROW(swap(third, 3), Error) << "only the latest result can be swapped again";
  EXPECT_EQ(crystals(), before - 50 - 100 - 50);
  // Left are 103, `third` and the result of swapping 102.
  EXPECT_EQ(host->loop.call([&] { return host->sessions.front()->team->petList.size(); }), 3) << "swapped pets must go";
}

TEST_F(LocalServer, SellsOnlyWhatTheStoresOfThePlayerOffer) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  // Any result but Inactivated counts as offered, so a purchase that fails for another reason,
  // such as a lack of money, still shows that the store is open to the player.
  auto isOffered = [&](const char* storeId) {
    BuyItem request;
    request.storeId = storeId;
    return client->ask(request)->result != BuyItem::ResultType::Inactivated;
  };
  EXPECT_TRUE(isOffered("hppotion"));
  EXPECT_FALSE(isOffered("guildtea"));
  EXPECT_FALSE(isOffered("pedlar_topaz")) << "event shops limit how many they sell";
  auto guildId = foundGuild(*client, "Owls");
  EXPECT_TRUE(isOffered("guildtea"));
  EXPECT_FALSE(isOffered("castlejewels"));
  host->loop.call([&] { host->guilds.find(guildId)->castle = "forestkeep"; });
  EXPECT_TRUE(isOffered("castlejewels"));
}

namespace {

// Ann has 5000 gold, 1000 crystals, and 20 ores of each kind.
struct Purchases : LocalServer {
  // The member initialisers below run before this body, so client, stone and ore are ready here.
  // `id` stays 0 until play returns, and team() needs it.
  Purchases() {
    id = play(*client, create(*client, "Ann")->teamId)->Id();
    host->loop.call([this] {
      team().team->gold = 5'000;
      team().cash->cash_free = 1'000;
      team().inventory->setMaterial(stone, 0);
      for (auto type : {ore, parseEnum<ItemType>("Silver_Ore")}) team().inventory->setMaterial(type, 20);
    });
  }
  // Looks the character up in the host's accounts, so call it inside host->loop.call, as the tests
  // do.
  TeamInfo& team() const { return *host->accounts.character(id); }
  BuyItem::ResultType buy(const char* storeId, int amount = 1, int priceIdx = 0, const char* newName = "") const {
    BuyItem request;
    request.storeId = storeId;
    request.amount = amount;
    request.priceIdx = priceIdx;
    request.nameToChange = newName;
    return client->ask(request)->result;
  }
  const ItemType stone = parseEnum<ItemType>("StrengthenStone_Weapon_01"), ore = parseEnum<ItemType>("Copper_Ore");
  std::unique_ptr<PlainClient> client = guest(5);
  uint64_t id = 0;
};

using enum BuyItem::ResultType;

TEST_F(Purchases, CostAndGiveWhatIsOffered) {
  struct Wealth {
    int64_t gold, crystals, stones, ores, slots;
    bool operator==(const Wealth&) const = default;
  };
  // Each row gives what is left after all rows so far. Three stones purchases cost 1200 gold and
  // give 30 stones; two more at price 1 cost 10 ores instead and give 20.
  const struct {
    const char* storeId;
    int amount, priceIdx;
    Wealth left;
  } purchases[] = {
      {"stones", 3, 0, {3'800, 1'000, 30, 20, 60}},
      {"stones", 2, 1, {3'800, 1'000, 50, 10, 60}},
      {"gold_1", 2, 0, {5'800, 980, 50, 10, 60}},
      {"expandinventory", 1, 0, {5'800, 930, 50, 10, 65}},
  };
  for (auto& [storeId, amount, priceIdx, left] : purchases) {
    EXPECT_EQ(buy(storeId, amount, priceIdx), Ok) << storeId;
    auto owned = host->loop.call([this] {
      auto& bag = *team().inventory;
      return Wealth{team().team->gold, team().cash->cash_free, bag.countMaterial(stone), bag.countMaterial(ore),
                    team().team->CurrentInventorySize()};
    });
    EXPECT_EQ(owned, left) << storeId;
  }
  // A recipe changes none of the counted wealth, so the test asks whether the ring can be crafted.
  EXPECT_EQ(buy("ringrecipe"), Ok);
  EXPECT_TRUE(host->loop.call([this] { return team().IsCraftAvailable(int(parseEnum<ItemType>("Ring_03"))); }));
}

TEST_F(Purchases, AreLimited) {
  // The order is refused as a whole and uses up nothing, or the three bought next would exceed the
  // limit.
  EXPECT_EQ(buy("soup", 4), Restricted) << "three a day";
  EXPECT_EQ(buy("soup", 3), Ok);
  EXPECT_EQ(buy("soup"), Restricted);
  EXPECT_EQ(buy("jewelofweek"), Ok);
  EXPECT_EQ(buy("jewelofweek"), Restricted) << "one a week for each account";
  EXPECT_EQ(buy("starter_2"), Restricted) << "starter_1 must be bought first";
  EXPECT_EQ(buy("pie"), Ok);
  EXPECT_EQ(buy("pie"), Inactivated) << "the next pie must be baked first";
}

TEST_F(Purchases, AreMailedWhenTheBagIsFull) {
  // With no room in the bag the purchase still succeeds, and the goods arrive as a StoreMail.
  host->loop.call([this] { fillWithBelts(team()); });
  EXPECT_EQ(buy("stones"), Ok);
  EXPECT_TRUE(latestMails(*client).any([](auto& mail) { return mail->type == MailType::StoreMail; }));
}

TEST_F(Purchases, OfANameNeedAFreeOne) {
  // The second client lives only for this statement, yet the name of its character stays taken.
  create(*guest(6), "Bea");
  EXPECT_EQ(buy("newname", 0, 0, "Bea"), NameDuplicated);
  EXPECT_EQ(buy("newname", 0, 0, "Anna"), Ok);
  EXPECT_EQ(host->loop.call([this] { return team().Name(); }), "Anna");
}

}  // namespace
}  // namespace host
