#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace host {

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
    for (int id : {101, 102}) team.addPet(make<PetSchema>(id, team.Id(), "wolfcub"));
    List<Ref<PointElem>> points;
    team.addPoint(make<PointElem>(RewardType::Crystal, 1000), points);
  });
  auto before = crystals();
  auto swap = [&](uint64_t pet, int count) {
    RebuyItem request;
    request.type = RewardItemType::Pet;
    request.rebuySourceId = pet;
    request.rebuyCount = count;
    return client->ask(request)->reward->pets[0]->Id;
  };
  auto second = swap(101, 1);
  EXPECT_THROW(swap(second, 1), Error) << "the first price only buys the first swap";
  auto third = swap(second, 2);
  EXPECT_EQ(crystals(), before - 50 - 100);
  swap(102, 1);
  EXPECT_THROW(swap(third, 3), Error) << "only the latest result can be swapped again";
  EXPECT_EQ(crystals(), before - 50 - 100 - 50);
}

TEST_F(LocalServer, SellsOnlyWhatTheStoresOfThePlayerOffer) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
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

}  // namespace host
