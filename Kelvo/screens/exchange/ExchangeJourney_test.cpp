/*
 * Plays trades between two players against a real server: Ann uses the game's screens, while Bea
 * is a bare client that sends messages. After each trade the tests compare what Ann's client
 * believes she owns with what the server has stored, written as one line of text. The first test
 * sells in both directions and checks fees and notices; the second interrupts purchases in three
 * ways and checks that the two sides still agree.
 */
#include "host/ClientSession.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/exchange/ExchangeMyStatusWindow.h"
#include "Kelvo/screens/exchange/ExchangeSchemaSellingDetailWidget.h"
#include "Kelvo/screens/exchange/ExchangeSchemaWidgetList.h"
#include "Kelvo/screens/exchange/ExchangeSearchWindow.h"
#include "Kelvo/screens/exchange/ExchangeWindow.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/ExchangeRules.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {
namespace {

struct ExchangeJourney : PlayTest {
  ExchangeJourney() : PlayTest({.fullBags = true}) {}
  static constexpr auto potion = ItemType::HPPotion_01;

  static std::string wealthOf(const TeamInfo& team) {
    return format("{0} gold, {1} crystals, {2} items, {3} potions", team.getPoint(RewardType::Gold),
                  team.getPoint(RewardType::Crystal), team.inventory->items.size(),
                  team.inventory->countMaterial(potion));
  }
  std::string wealthOnServer(uint64_t team) {
    // The text is built on the server's own loop, so that the test doesn't read the team while the
    // server changes it.
    return server->loop.call([&] { return wealthOf(*server->findTeam(team)->team); });
  }
  static std::string mine() { return wealthOf(*Session::getTeamInfo()); }
  static ExchangeWindow& window() { return *WindowManager::get<ExchangeWindow>(false); }
  static const List<Ref<ExchangeSchema>>& found() { return window().search->searchResults->exchanges->all; }

  // Raises both players to the level at which the exchange opens.
  void unlock(const TestPlayer& other) {
    // Ann's team exists in the client and on the server, and both copies must agree. Bea's is
    // changed on the server's loop.
    onBothSides([](TeamInfo& team) { team.team->level = 10; });
    server->loop.call([&] { server->findTeam(other.id)->team->team->level = 10; });
  }
  uint64_t offer(TestPlayer& seller, int price, uint64_t item, int potions) {
    Exchange_Register wish;
    wish.price = price;
    wish.itemUid = item;
    // An item is named by its uid alone. With uid 0 the offer is a stack of potions, and `count`
    // applies.
    wish.itemType = item ? ItemType() : potion;
    wish.count = potions;
    return seller.client->ask(wish)->exchange->Id;
  }
  // Refreshes the search results until they contain the listing.
  Ref<ExchangeSchema> find(uint64_t id) {
    Ref<ExchangeSchema> listing;
    wait([&] {
      listing = found().getIf([=](auto& one) { return one->Id == id; });
      if (!listing) window().search->searchResults->OnRefresh();
      return bool(listing);
    });
    return listing;
  }
};

TEST_F(ExchangeJourney, TwoPlayersTrade) {
  enter();
  TestPlayer bea(*server, "Bea");
  unlock(bea);
  press("tabMainMenu");
  press("Btn_Exchange");
  ASSERT_TRUE(wait([] { return found().size() == 10; })) << lastLines();

  // Bea sells, Ann buys.
  auto& beasBag = *server->loop.call([&] { return server->findTeam(bea.id)->team->inventory; });
  // A strengthened item, so that the comparison after the sale would notice a lost level.
  auto item = beasBag.items.getIf([](auto& one) { return ExchangeRules::canOffer(*one) && one->strengthen.value > 0; });
  ASSERT_TRUE(item);
  auto itemSale = offer(bea, 1'000, item->Id, 0), potionSale = offer(bea, 2'000, 0, 25);
  // The two offers together cost 60,000 gold. Bea's 70 potions are down to 45, since the 25
  // offered have left her bag; her crystals don't change before she collects.
  EXPECT_EQ(wealthOnServer(bea.id),
            format("{0} gold, 10100 crystals, {1} items, 45 potions", 10'000'500 - 60'000, beasBag.items.size()));
  auto items = Session::getTeamInfo()->inventory->items.size();
  for (auto id : {itemSale, potionSale}) {
    auto listing = find(id);
    ASSERT_TRUE(listing) << lastLines();
    window().search->searchResults->OnSelected(listing);
    press("BuyWindow/Btn_Buy");
    EXPECT_TRUE(wait([&] { return !found().contains(listing); })) << lastLines();
    // Each sale must send the seller a notice of its own.
    bea.client->next<Exchange_NotifyState>();
  }
  // Ann has paid 1,000 and 2,000 of her 10,100 crystals, and has 25 potions on top of her 70.
  // Buying costs no gold.
  EXPECT_EQ(mine(), format("10000500 gold, 7100 crystals, {0} items, 95 potions", items + 1));
  EXPECT_EQ(mine(), wealthOnServer(Session::teamId()));
  auto bought = Session::getTeamInfo()->inventory->findItem(item->Id);
  ASSERT_TRUE(bought);
  EXPECT_EQ(bought->strengthen.value, item->strengthen.value);
  for (auto id : {itemSale, potionSale}) {
    Exchange_Withdraw wish;
    wish.exchangeUid = id;
    // A tenth of the price is kept as a fee: 1,000 brings 900, and 2,000 brings 1,800.
    EXPECT_EQ(bea.client->ask(wish)->crystal, id == itemSale ? 900 : 1'800);
  }

  // Ann sells, Bea buys.
  press("Tab_Sell");
  press("bag/Tab_Use");
  press("bag/Item_00");
  press("SellWindow/Btn_Close");  // closes only the sale, not the page
  press("bag/Item_00");
  press("SellWindow/Btn_Amount");
  // The keys enter an amount of 25, and below a price of 9,000.
  press("amountKeys/2");
  press("amountKeys/5");
  press("SellWindow/Btn_Price");
  for (auto* digit : {"priceKeys/9", "priceKeys/0", "priceKeys/0", "priceKeys/0"}) press(digit);
  press("SellWindow/Btn_Sell");
  press("Btn_Yes");
  auto& list = *window().myStatus->list;
  ASSERT_TRUE(wait([&] { return list.GetCount() == 1; })) << lastLines();
  Exchange_Buy wish;
  wish.exchangeUid = list.exchanges->all[0]->Id;
  EXPECT_TRUE(bea.client->ask(wish)->material);
  ASSERT_TRUE(wait([&] { return list.isHasWithdraw(); })) << "the seller must be notified" << lastLines();
  press("Btn_CollectAll");
  press("Btn_Ok");
  // Of the 9,000 crystals 8,100 are left after the fee, on top of the 7,100 from before.
  EXPECT_TRUE(wait([&] { return Session::getTeamInfo()->getPoint(RewardType::Crystal) == 7'100 + 8'100; })) << mine();
  EXPECT_EQ(mine(), wealthOnServer(Session::teamId()));
}

TEST_F(ExchangeJourney, InterruptedTradesLoseNothing) {
  enter();
  TestPlayer bea(*server, "Bea");
  unlock(bea);
  WindowManager::open<ExchangeWindow>();
  // One listing for each interruption: a cancelled offer, a closed window and a lost connection.
  auto taken = offer(bea, 1'000, 0, 10), first = offer(bea, 1'000, 0, 10), second = offer(bea, 1'000, 0, 10);
  auto& results = *window().search->searchResults;
  auto& detail = *results.detail;
  auto choose = [&](uint64_t id) {
    auto listing = find(id);
    ASSERT_TRUE(listing);
    // find() may have left a refresh running, whose lock has to end before the purchase.
    wait([] { return !CustomRaycaster::IsLocked(); });
    detail.Set(listing, {});
  };
  auto before = mine();
  choose(taken);
  // Bea cancels while Ann still has the listing open. Ann's purchase then has to fail without
  // costing her anything, and the screen must be unlocked again.
  Exchange_Cancel cancel;
  cancel.exchangeUid = taken;
  bea.client->ask(cancel);
  detail.OnBuy();
  EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));
  EXPECT_EQ(mine(), before);

  choose(first);
  detail.OnBuy();
  // Closes the window right after the request. The reply must still reach the bag: 70 potions and
  // the 10 bought make 80.
  WindowManager::close();
  EXPECT_TRUE(wait([] { return Session::getTeamInfo()->inventory->countMaterial(potion) == 80; })) << lastLines();
  EXPECT_EQ(mine(), wealthOnServer(Session::teamId()));

  WindowManager::open<ExchangeWindow>();
  choose(second);
  detail.OnBuy();
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
  ASSERT_TRUE(wait([] { return bool(engine::find<ReconnectWindow>()); }));
  ASSERT_TRUE(wait([] { return !engine::find<ReconnectWindow>() && hero(); })) << lastLines(80);
  // The connection may break before or after the server handles the purchase, so no fixed sum is
  // expected, only that both sides agree.
  EXPECT_EQ(mine(), wealthOnServer(Session::teamId()));
}

}  // namespace
}  // namespace Kelvo
