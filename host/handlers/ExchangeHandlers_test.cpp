/*
 * Trades between clients of a local server and compares what arrives in bags and purses with what
 * was offered. The tests set up bags, gold, levels and crystals directly on the server's loop,
 * since new characters lack them, and do the trading itself with requests, as players would. They
 * cover changes of ownership, purchases by the server, offers that run out, a deleted seller and
 * the reasons given for refusals.
 */
#include "host/HostChecks.h"
#include "host/Sales.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, GoodsOfADeletedCharacterLeaveTheExchange) {
  // The option must be set before the restart, so that the server starts with it.
  options.fullBags = true;
  restart();
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId;
  play(*ann, annId);
  play(*ben, create(*ben, "Ben")->teamId);
  Exchange_Register offer;
  offer.itemType = ItemType::HPPotion_01;
  offer.count = 1;
  offer.price = 999;  // too much for the server to buy it
  auto id = ann->ask(offer)->exchange->Id;
  // Ben does the searching, because Ann has no character in play at the end.
  auto isOffered = [&] {
    Exchange_Search wish;
    wish.itemType = offer.itemType;
    // Search drops listings above gradeMax, so a high limit lets the potion through.
    wish.gradeMax = GradeType(99);
    return ben->ask(wish)->list.any([=](auto& listing) { return listing->Id == id; });
  };
  EXPECT_TRUE(isOffered());
  ann->ask(GoToSelectChr());
  DeleteTeam farewell;
  farewell.teamId = annId;
  ann->ask(farewell);
  EXPECT_FALSE(isOffered());
}

TEST_F(LocalServer, SellerTakesBackMoreMaterialsThanTheBagHasSlots) {
  // Would be refused if each piece needed its own slot in the bag.
  constexpr int many = 500;
  auto ore = parseEnum<ItemType>("Copper_Ore");
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  host->loop.post([=, this] {
    auto& ann = *host->accounts.character(id);
    ann.inventory->setMaterial(ore, many);
    // Pays the registration fee, which grows with the price.
    ann.team->gold = 1'000'000;
  });
  Exchange_Register offer;
  offer.itemType = ore;
  offer.count = many;
  offer.price = 9'999;  // too much for the server to buy them
  Exchange_Cancel cancel;
  cancel.exchangeUid = client->ask(offer)->exchange->Id;
  // When goods are taken back, the reply has the number received and not the total in the bag.
  EXPECT_EQ(client->ask(cancel)->material->num, many);
}

TEST_F(LocalServer, TradesCreateNeitherGoodsNorCrystals) {
  constexpr auto potion = ItemType::HPPotion_01;
  auto ann = guest(5), ben = guest(6);
  auto annId = play(*ann, create(*ann, "Ann")->teamId)->Id(), benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
  // Sets fixed amounts instead of adding to them, so each call puts the character back to 10
  // potions. The level is high enough for buying to be unlocked.
  auto equip = [&](uint64_t id, int crystals) {
    host->loop.call([&] {
      auto& team = *host->accounts.character(id);
      team.inventory->setMaterial(potion, 10);
      team.team->gold = 1'000'000;
      team.team->level = 20;
      team.cash->cash_free = crystals;
    });
  };
  equip(annId, 0);
  // One crystal less than the price of 60 below.
  equip(benId, 59);
  auto offer = [&](int count, int price) {
    Exchange_Register request;
    request.itemType = potion;
    request.count = count;
    request.price = price;
    return ann->ask(request)->exchange->Id;
  };
  // Neither nothing nor a negative count can be offered, nor 11 potions out of 10, nor anything
  // for a price below 1.
  for (auto [count, price] : {std::pair(0, 60), {-1, 60}, {11, 60}, {1, 0}, {1, -60}})
    EXPECT_THROW(offer(count, price), Error) << count << " for " << price;

  auto potionsOf = [&](uint64_t teamId) {
    return host->loop.call([&] { return host->accounts.character(teamId)->inventory->countMaterial(potion); });
  };
  auto id = offer(4, 60);
  // The four potions are in the book from now on, so they can't be used and sold at the same time.
  EXPECT_EQ(potionsOf(annId), 6);
  EXPECT_LT(host->loop.call([&] { return host->accounts.character(annId)->team->gold; }), 1'000'000);
  // Reads the id at each call, so it also works for the sword offered later.
  auto trade = [&](PlainClient& client, auto request) {
    request.exchangeUid = id;
    return client.ask(request);
  };
  EXPECT_THROW(trade(*ann, Exchange_Buy()), Error) << "her own offer";
  EXPECT_THROW(trade(*ben, Exchange_Buy()), Error) << "a crystal is missing";
  EXPECT_THROW(trade(*ben, Exchange_Cancel()), Error) << "not his offer";
  EXPECT_THROW(trade(*ann, Exchange_Withdraw()), Error) << "not sold yet";
  equip(benId, 60);
  // A buyer's reply has the new total: 10 in the bag and 4 bought.
  EXPECT_EQ(trade(*ben, Exchange_Buy())->material->num, 14);
  EXPECT_EQ(potionsOf(benId), 14);
  EXPECT_EQ(host->loop.call([&] { return host->accounts.character(benId)->cash->cash_free; }), 0);
  // Once sold, the offer can't be bought again or cancelled, and only its seller can collect the
  // crystals.
  EXPECT_THROW(trade(*ben, Exchange_Buy()), Error);
  EXPECT_THROW(trade(*ann, Exchange_Cancel()), Error);
  EXPECT_THROW(trade(*ben, Exchange_Withdraw()), Error);
  // The exchange may keep a share, but must never pay out more than Ben paid.
  EXPECT_LE(trade(*ann, Exchange_Withdraw())->crystal, 60);
  EXPECT_THROW(trade(*ann, Exchange_Withdraw()), Error);

  host->loop.call([&] {
    // The fixed ID 1 is used to follow this very sword from Ann's bag to Ben's.
    auto sword = make<ItemSchema>(1, annId);
    sword->type = int(parseEnum<ItemType>("Crusader_Weapon_01"));
    host->accounts.character(annId)->inventory->addItem(sword);
  });
  Exchange_Register sword;
  sword.itemUid = 1;
  sword.price = 60;
  id = ann->ask(sword)->exchange->Id;
  // Ben spent his 60 crystals on the potions.
  equip(benId, 60);
  trade(*ben, Exchange_Buy());
  host->loop.call([&] {
    EXPECT_FALSE(host->accounts.character(annId)->findItem(1));
    EXPECT_TRUE(host->accounts.character(benId)->findItem(1));
  });
}

// Potions are sold for 2 gold to merchants, and the store sells 100 gold for a crystal.
TEST_F(LocalServer, ServerPaysNoMoreThanAMerchant) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  host->loop.call([&] {
    auto& ann = *host->accounts.character(id);
    ann.inventory->setMaterial(ItemType::HPPotion_01, 1'000);
    ann.team->gold = 1'000'000;
  });
  Exchange_Register offer;
  offer.itemType = ItemType::HPPotion_01;
  // A merchant would pay 250 * 2 = 500 gold, which is 5 crystals. So the offer for 6 must stay
  // open, and the one for 5 must be bought.
  offer.count = 250;
  for (int price : {6, 5}) {
    offer.price = price;
    client->ask(offer);
  }
  // The server buys some time after the request, so the test waits for the news of the sale before
  // it looks at the states.
  client->next<Exchange_NotifyState>();
  auto offers = client->ask(Exchange_MyStatus())->exchanges;
  ASSERT_EQ(offers.size(), 2);
  // The offers are in the order in which they were registered, the one for 6 first.
  EXPECT_EQ(offers[0]->state, ExchangeState::REGISTER);
  EXPECT_EQ(offers[1]->state, ExchangeState::SOLD_OUT);
}

TEST_F(LocalServer, SellerLearnsByMailThatAnOfferHasEnded) {
  auto client = guest(5);
  auto id = create(*client, "Ann")->teamId;
  play(*client, id);
  host->loop.call([&] { host->accounts.character(id)->team->gold = 1'000'000; });
  Exchange_Register offer;
  offer.itemType = ItemType::HPPotion_01;
  offer.count = 1;
  offer.price = 999;  // too much for the server to buy it
  // Both offers end at the same time, and yet only one letter is expected below.
  for (int i = 0; i < 2; ++i) client->ask(offer);
  client->ask(GoToSelectChr());
  auto passDays = [&] { host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(100 * ticksPerDay); }); };
  passDays();
  // Lets the server run while Ann is away. No request about the exchange is made before the letter
  // is checked, so the server must end the sales by itself.
  host->loop.skip(60);
  passDays();  // other letters would have expired by then
  // Drops older messages, so that only mail received after the return is counted.
  client->others.clear();
  play(*client, id);
  EXPECT_EQ(latestMails(*client).count([](auto& mail) { return mail->title == "Your offer has ended"; }), 1);
  auto offers = client->ask(Exchange_MyStatus())->exchanges;
  ASSERT_EQ(offers.size(), 2);
  Exchange_ReclaimCanceled back;
  for (auto& ended : offers) {
    // Ended offers wait for their seller, here for more than 100 days.
    back.exchangeUid = ended->Id;
    EXPECT_EQ(client->ask(back)->material->num, 1);
  }
}

// Returns an empty text if the request is accepted, so a comparison with a reason fails in that
// case too.
template <class Request>
static std::string refusalOf(PlainClient& client, const Request& request) {
  try {
    client.ask(request);
    return "";
  } catch (const Error& refusal) {
    return refusal.what();
  }
}

TEST_F(LocalServer, ExplainsRefusedTrades) {
  auto ann = guest(5), ben = guest(6);
  play(*ann, create(*ann, "Ann")->teamId);
  auto benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
  Exchange_Register offer;
  offer.itemType = ItemType::HPPotion_01;
  offer.count = 1;
  // Ben pays this from the crystals with which his account begins.
  offer.price = 20;
  Exchange_Buy wish;
  wish.exchangeUid = ann->ask(offer)->exchange->Id;
  EXPECT_EQ(refusalOf(*ben, wish), "the server refuses: exchange.lowlevel");
  // A new character's level is too low for buying, though Ann could already sell.
  host->loop.call([&] { host->findTeam(benId)->team->team->level = 10; });
  EXPECT_TRUE(ben->ask(wish)->material);

  // Ann's offer still exists, but it is sold, and so she gets a more precise reason than for an
  // unknown one.
  Exchange_Cancel late;
  late.exchangeUid = wish.exchangeUid;
  EXPECT_EQ(refusalOf(*ann, late), "the server refuses: eWRAP_QUERY_RESULT_FAIL_EXCHANGE_SOLD_ITEM");
}

}  // namespace host
