#include "host/Goals.h"
#include "host/HostChecks.h"
#include "host/Sales.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace host {

TEST_F(LocalServer, SellsAllOfferedItemsOrNone) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  auto& bag = *team->inventory;
  auto idOf = [](auto& items, bool locked) {
    return items.getIf([=](auto& item) { return item->GetFlag(ItemFlag::Locked) == locked; })->Id;
  };
  auto good = idOf(bag.items, false);
  auto stack = bag.craftMaterials[0];
  auto part = [&](int num) { return make<MaterialSchema>(0, stack->type(), num); };
  auto sell = [&](List<uint64_t> items, List<Ref<MaterialSchema>> mats, const char* buyer = "inventory") {
    SellItems offer;
    offer.sellTo = buyer;
    offer.items = items;
    offer.mats = mats;
    int64_t gold = 0;
    auto reply = client->ask(offer);
    for (auto& gain : reply->points) gold += gain->point;
    return gold;
  };
  EXPECT_THROW(sell({good, idOf(bag.items, true)}, empty), Error);
  EXPECT_THROW(sell({good, idOf(bag.equips, false)}, empty), Error);
  EXPECT_THROW(sell({good, good}, empty), Error);
  EXPECT_THROW(sell({good}, {part(stack->num), part(1)}), Error);
  EXPECT_THROW(sell({good}, {part(-1)}), Error);
  EXPECT_EQ(sell({good}, {part(2), part(1)}),
            bag.findItem(good)->data()->sellPrice + int64_t(3) * stack->data()->sellPrice);
  EXPECT_EQ(sell({}, {part(stack->num - 3)}, ""), 0) << "discarding items must give no gold";
  EXPECT_THROW(sell({}, {part(1)}), Error);
}

TEST_F(LocalServer, PotionsHaveACooldown) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  UseItem potion;
  potion.itemType = ItemType::HPPotion_01;
  potion.count = 1;
  client->ask(potion);
  EXPECT_THROW(client->ask(potion), Error);
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(5 * ticksPerSecond); });
  client->ask(potion);
}

TEST_F(LocalServer, OpensAllBoxesOrNone) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  auto& stacks = team->inventory->stackables;
  auto isBox = [&](auto& stack) {
    auto row = stack->data();
    return row && row->kindType == ItemKindType::Box && row->canAbleLevel(1) == ApplyResult::Success;
  };
  auto box = stacks.getIf(isBox);
  ASSERT_TRUE(box);
  auto open = [&](std::vector<int> counts) {
    OpenBox request;
    request.itemBoxList = empty;
    for (int count : counts) {
      auto& part = *request.itemBoxList.add(make<OpenBox::ItemBox>());
      part.boxId = int(box->type());
      part.count = count;
    }
    return client->ask(request)->openItemBoxList.size();
  };
  EXPECT_THROW(open({1, box->num}), Error);
  EXPECT_EQ(open({box->num}), 1) << "a refused request must not open any box";
}

}  // namespace host
