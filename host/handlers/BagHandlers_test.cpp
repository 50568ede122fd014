/*
 * Drives the requests for a player's items (selling, locking, using, opening, equipping,
 * identifying and moving them) against a server that runs within the test. A client logs in, picks
 * a character and sends requests with ask(), which throws Error when the server refuses. Where a
 * test prepares or reads state on the server, it does so inside host->loop.call. Many checks come
 * in pairs: a refused request first, then one that works and shows that the refusal changed
 * nothing.
 */
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/HostChecks.h"
#include "host/Sales.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace host {

TEST_F(LocalServer, SellsAllOfferedItemsOrNone) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  auto& bag = *team->inventory;
  // Finds the first item whose Locked flag has the wanted value, so the same helper yields both an
  // item that may be sold and one that may not.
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
  // The good item is offered together with a locked one, then with one that is worn. If the server
  // sold items one by one until the first bad one, the good item would be gone and the sale
  // further below would fail.
  EXPECT_THROW(sell({good, idOf(bag.items, true)}, empty), Error);
  EXPECT_THROW(sell({good, idOf(bag.equips, false)}, empty), Error);
  EXPECT_THROW(sell({good, good}, empty), Error);
  // Either part alone is in stock, but together they are one more than the stack holds. The server
  // has to add up parts of the same type before it compares them with the stock.
  EXPECT_THROW(sell({good}, {part(stack->num), part(1)}), Error);
  EXPECT_THROW(sell({good}, {part(-1)}), Error);
  LockItem lock;
  lock.id = good;
  lock.islocked = true;
  client->ask(lock);
  EXPECT_THROW(sell({good}, empty), Error);
  lock.islocked = false;
  client->ask(lock);
  // Two parts of one type count as 2 + 1 = 3 pieces, so the gold is the item's price plus three
  // times the material's.
  EXPECT_EQ(sell({good}, {part(2), part(1)}),
            bag.findItem(good)->data()->sellPrice + int64_t(3) * stack->data()->sellPrice);
  EXPECT_THROW(sell({good}, empty), Error) << "the item was sold already";
  // stack->num is still the count from login, before 3 pieces were sold. With 10 at first, this
  // takes the last 7, and then even a single piece is refused.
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
  // The clock is moved on the server's loop instead of waiting. Five seconds are enough for the
  // next potion to be accepted.
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(5 * ticksPerSecond); });
  client->ask(potion);
  // Ann has just drunk again, so her cooldown is running when Bob takes over. His potion works
  // because the cooldown belongs to the character, not to the client's connection.
  client->ask(GoToSelectChr());
  play(*client, create(*client, "Bob")->teamId);
  client->ask(EnterBattleState());
  client->ask(potion);  // Bob hasn't had any yet
}

TEST_F(LocalServer, OpensBoxesOnlyIfAllAreThere) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  auto team = play(*client, create(*client, "Ann")->teamId);
  auto& stacks = team->inventory->stackables;
  // A stack may have no row in the item table, so that is checked first. The box must also be
  // usable at level 1.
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
    return client->ask(request)->openItemBoxList;
  };
  // Two entries for the same box ask for 1 + num, one more than there is, though neither entry is
  // too large by itself.
  EXPECT_THROW(open({1, box->num}), Error);
  auto opened = open({box->num});
  ASSERT_EQ(opened.size(), 1) << "a refused request must not open any box";
  auto left = host->loop.call([&] { return host->sessions.front()->team->inventory->countMaterial(box->type()); });
  // Compares with the count in the reply, not with the requested one, so the stock must shrink by
  // what the server says it opened.
  EXPECT_EQ(left, box->num - opened[0]->count);
}

namespace {

// Ann is in a field, and owns what the test gives her.
struct BagRequests : LocalServer {
  BagRequests() {
    play(*client, create(*client, "Ann")->teamId);
    client->ask(EnterBattleState());
  }
  // The fixture has a single client, so the first session is Ann's. The reference leads to live
  // server state, so use it inside host->loop.call.
  ClientSession& session() const { return *host->sessions.front(); }
  static Ref<ItemSchema> item(uint64_t id, const char* type) {
    auto item = make<ItemSchema>(id, 0);
    item->type = int(parseEnum<ItemType>(type));
    return item;
  }
  void give(ItemType type, int count) const {
    host->loop.call([&] { session().team->inventory->addMaterial(type, count); });
  }
  void use(ItemType type, int count = 1) const {
    UseItem request;
    request.itemType = type;
    request.count = count;
    client->ask(request);
  }
  // Initialized after the LocalServer base but before the constructor's body, which already sends
  // requests with it. It is also destroyed before the base, so the connection ends first.
  std::unique_ptr<PlainClient> client = guest(5);
};

TEST_F(BagRequests, OnlyFittingEquipmentStrengthensTheHero) {
  host->loop.call([&] {
    auto& bag = *session().team->inventory;
    for (auto [id, type] : {std::pair(1, "Crusader_Weapon_01"),
                            {2, "Crusader_Weapon_01"},
                            {3, "Crusader_Weapon_02"},
                            {4, "Archer_Weapon_01"}})
      bag.addItem(item(id, type));
    // Item 2 has the same type as item 1, which can be worn, so this flag is the sole reason to
    // refuse it.
    bag.findItem(2)->SetFlag(ItemFlag::Unidentified);
  });
  auto attack = [&] {
    return host->loop.call([&] { return session().hero().abilities().getAbility(MonsterAbilityType::PhysicalAttack); });
  };
  auto equip = [&](uint64_t id) {
    EquipItems request;
    request.ids = {id};
    client->ask(request);
  };
  // A new hero already wears a weapon, so the first request succeeds and the second finds the slot
  // empty. The attack without a weapon is then the baseline for the comparisons below.
  UnequipItem takeOff;
  takeOff.slotType = ItemSlotType::Equip_Weapon;
  client->ask(takeOff);
  EXPECT_THROW(client->ask(takeOff), Error);
  auto unarmed = attack();
  for (auto id : {2, 3, 4}) EXPECT_THROW(equip(id), Error) << "unidentified, for level 5, or for archers: " << id;
  equip(1);
  EXPECT_GT(attack(), unarmed);
  client->ask(takeOff);
  EXPECT_EQ(attack(), unarmed);
}

TEST_F(BagRequests, IdentifyingAnItemCostsATicketOnce) {
  host->loop.call([&] {
    auto blade = item(1, "Crusader_Weapon_01");
    blade->SetFlag(ItemFlag::Unidentified);
    session().team->inventory->addItem(blade);
  });
  IdentifyItem request;
  request.itemUid = 1;
  EXPECT_THROW(client->ask(request), Error);
  // Two tickets, so that the second attempt can't fail for lack of one. One must remain at the
  // end: 2 - 1 for the success, and nothing for the refused requests.
  give(ItemType::Ticket_Identify_normal, 2);
  EXPECT_FALSE(client->ask(request)->result->unidentified());
  EXPECT_THROW(client->ask(request), Error) << "is identified already";
  EXPECT_EQ(host->loop.call([&] { return session().team->inventory->countMaterial(ItemType::Ticket_Identify_normal); }),
            1);
}

TEST_F(BagRequests, PotionsAreUsedOnlyWhereTheyHelp) {
  auto lesson = parseEnum<ItemType>("ExpPotion_01"), rest = parseEnum<ItemType>("FatiguePotion_01");
  give(lesson, 5);
  give(rest, 5);
  give(parseEnum<ItemType>("HPPotion_02"), 5);
  EXPECT_THROW(use(parseEnum<ItemType>("HPPotion_02")), Error) << "is for level 10";
  auto exp = [&] { return host->loop.call([&] { return session().team->team->exp; }); };
  auto before = exp();
  use(lesson, 3);
  EXPECT_EQ(exp() - before, 3 * 200);
  EXPECT_THROW(use(lesson, 3), Error) << "only two are left";
  // Three of the five are used, so two are left when the fourth is refused. The daily limit is the
  // reason, not the stock.
  for (int i = 0; i < 3; ++i) use(rest);
  EXPECT_THROW(use(rest), Error) << "is the fourth on this day";
  host->loop.call([&] { session().team->team->level = Data::table<LevelTable>()->GetMaxLevel("monsterV2"); });
  EXPECT_THROW(use(lesson), Error) << "there is no higher level";
  // Back to level 1, or the maximum level would still be a reason to refuse and the hero's death
  // would not be tested.
  host->loop.call([&] {
    session().team->team->level = 1;
    session().field->kill(session().hero(), session().hero());
  });
  EXPECT_THROW(use(lesson), Error) << "the hero is dead";
}

TEST_F(BagRequests, WaitingItemsExpireOrMoveToAFreeSlot) {
  host->loop.call([&] {
    auto& team = *session().team;
    for (uint64_t id : {1, 2, 3}) team.tempInventory->addItem(item(id, "Crusader_Weapon_01"));
    // Index 2 is the item with id 3. Tick 1 is long past, so it counts as expired.
    team.tempInventory->items[2]->expiredTick = 1;
    // Fills the bag until there is no room for two more items, which leaves one free slot. The ids
    // start at 10 to differ from those of the waiting items.
    for (uint64_t id = 10; team.hasEmptyInventory(2); ++id) team.inventory->addItem(item(id, "Crusader_Weapon_01"));
  });
  client->ask(TempItemExpired());
  MoveInventoryFromTemp request;
  // The expired item comes first to show that it doesn't use up the slot: 3 is skipped, 1 takes
  // the slot, and 2 no longer fits.
  request.items = {3, 1, 2};
  EXPECT_EQ(client->ask(request)->items, List<uint64_t>{1}) << "3 has expired, and then the bag is full";
}

}  // namespace
}  // namespace host
