/*
 * Runs the store tables, prices and exchange filters against small CSV texts and a hand-made
 * character. Tests that need shared tables put them in place first, as CheckTableError looks up
 * rewards and recipes through Data. A fixed clock decides which offers are on sale, and captured
 * log lines show what the checks report.
 */
#include "KelvoBattleLib/tables/content/StoreTable.h"

#include <gmock/gmock.h>

#include <limits>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ExchangeTables.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/StoreGroupTables.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

class Stores : public WithItems {
 protected:
  Stores() {
    team.team = make<TeamTable>();
    team.cash = make<CashSchema>();
    team.userPoints = make<UserPointsSchema>();
    team.inventory = make<Inventory>(1);
  }
  TeamInfo team;
};

TEST_F(Stores, ComputeHowOftenACharacterCanPay) {
  team.team->gold = 1000;
  team.team->topaz = -5;
  team.userPoints->mileage = 1'000'000'000'000;
  team.cash->cash_free = 7;
  // The result is the amount divided by the price, rounded down: 1000 gold pays 300 three times. A
  // price of 0 or less, a negative balance and Material without a list give 0, and the huge
  // mileage is capped at the largest int.
  const std::tuple<RewardType, int, int> prices[] = {
      {RewardType::Gold, 300, 3},   {RewardType::Gold, 1001, 0},
      {RewardType::Gold, 0, 0},     {RewardType::Gold, -1, 0},
      {RewardType::Crystal, 7, 1},  {RewardType::Topaz, 1, 0},
      {RewardType::SkyLight, 1, 0}, {RewardType::Mileage, 1, std::numeric_limits<int>::max()},
      {RewardType::Material, 1, 0}, {RewardType::None, 1, 0},
  };
  for (auto [type, price, times] : prices) EXPECT_EQ(StorePriceInfo(type, price).Check(team), times) << price;

  // Ore is listed twice and costs 6 per payment, so 13 ore pay 2 times; 100 potions at 3 each
  // would last for 33, and the smaller number counts.
  StorePriceInfo price(RewardType::Material, 3, {ore, potion, ore});
  team.inventory->addMaterial(ore, 13);
  team.inventory->addMaterial(potion, 100);
  auto materials = price.GetPaymentMaterials();
  ASSERT_EQ(materials.size(), 2);
  EXPECT_EQ(std::pair(materials[0]->itemType, materials[0]->reqNum), std::pair(ore, 6));
  EXPECT_EQ(price.Check(team), 2);
  EXPECT_TRUE(StorePriceInfo(RewardType::Gold, 3).GetPaymentMaterials().isAbsent());
}

std::string ids(const StoreTable::Goods& goods) {
  return join(goods.convertAll([](auto& row) { return row->id; }), " ");
}

TEST_F(Stores, ListTheOffersOnSale) {
  // Midnight of May 1 is exactly when one offer ends, and it is still on sale because the end is
  // inclusive.
  FixedClock clock("KST-9", DateTime(2020, 5, 1));
  put<StoreTable>(
      "always,,,Package;NpcShop1;Package\n"
      "ends,,,NpcShop1,ContentOpen,,,,,,,,,,,,,,,,,2020-04-01,2020-05-01\n"
      "starts,,,NpcShop1,,,,,,,,,,,,,,,,,,2020-05-02\n"
      "asia,,,NpcShop1,,,,,,,,,,,,,,,,,,,,,,,beta;live\n"
      "guild5,,,Guild,,,,,,,,,,,,,,,,,5\n"
      "guild,,,Guild\n"
      "castle,,,Guild,,,,,,,,,,,,,,,,,-1\n"
      "hidden\n");
  auto& store = *Data::table<StoreTable>();
  auto shop = [&](const char* stage) { return ids(store.findByMenuCategory(StoreMenuCategory::NpcShop1, stage)); };
  EXPECT_EQ(shop("live"), "always ends asia");
  EXPECT_EQ(shop("other"), "always ends");
  clock.set(DateTime(2020, 5, 2));
  // An empty stage skips the filter, so the offer for beta and live shows up. A day later, the
  // offer that ended has given way to the one that starts.
  EXPECT_EQ(shop(""), "always starts asia");
  EXPECT_EQ(ids(store.findGuildStore(5)), "guild5 guild");
  EXPECT_EQ(ids(store.findGuildCastleStore()), "guild castle");
  // Without a menu the row is in no menu list, and only findBy reaches it.
  EXPECT_EQ(ids(store.findBy([](auto& row) { return row.menu.isAbsent(); })), "hidden");

  auto row = store.Get("always");
  EXPECT_TRUE(row->showPackageResultEff());
  EXPECT_FALSE(row->HasPeriod());
  EXPECT_TRUE(store.Get("ends")->HasPeriod());
  EXPECT_EQ(store.Get("ends")->order, 2);
  // Any index but 0 means the second price; comparing addresses shows that no copy is made.
  EXPECT_EQ(&row->GetPrice(7), &row->priceInfo2);
  EXPECT_TRUE(StoreMenuCategoryUtil::IsCollectorShop(StoreMenuCategory::CollectorShopEnd));
  EXPECT_FALSE(StoreMenuCategoryUtil::IsCollectorShop(StoreMenuCategory::Sale));
}

TEST_F(Stores, LogInvalidRewards) {
  table<CraftTable>();
  put<RewardTable>("r,,1\n");
  // The first three rows are valid, the event one because its id contains an event name. Each
  // later row breaks one rule, except c, which has two unknown rewards and gives two lines.
  put<StoreTable>(
      "good,,,Package,Reward,r,1,r\n"
      "support,,,Package,SystemSupport,ExpandWarehouse\n"
      "event,,,Package,ContentOpen,My_PremiumPass_3\n"
      "nowhere\n"
      "recipe,,,Package,CraftRecipe,,,,,,,HPPotion_01\n"
      "a,,,Package,SystemSupport,r\n"
      "b,,,Package,ContentOpen,r\n"
      "c,,,Package,Point,x,,y\n");
  LogLines log;
  EXPECT_TRUE(table<StoreTable>()->CheckTableError());
  EXPECT_THAT(log.take(),
              ElementsAre("E [StoreTable] nowhere menu is empty",
                          "E [StoreTable] recipe is craftrecipe for HPPotion_01, but no craftdata",
                          "E [StoreTable] a's rewardId1(SystemSupport) is invalid r",
                          "E [StoreTable] b's rewardId1(ContentOpen) is invalid r",
                          "E [StoreTable] c's rewardId1 is invalid x", "E [StoreTable] c's rewardId2 is invalid y"));
}

TEST_F(Stores, TablesRoundTrip) {
  std::string price = ",Gold,,200,Material,HPPotion_01;HPPotion_01,3";
  std::string line = "a,ui/a.png,fx/b.template,Gold;Pet,Item,r,1,s,2,Gold,3,HPPotion_01" + price +
                     ",0.5,TRUE,5,2020-04-01 00:00:00,2020-05-01 12:00:00,Account,2,Week,beta;live,Elf,1,9,5,Topaz,6\n";
  auto stores = loadTable<StoreTable>(line, line);
  auto row = stores->Get("a");
  EXPECT_EQ(row->priceInfo2.materialItemTypes.size(), 2);
  EXPECT_EQ(row->levelFilterMax, 9);

  // The units come as c, a, b and are chained as a, b, c by their order 1, 2, 3. Group 2 has a
  // single unit, so it isn't indexed.
  std::string groups = "1\n,c,3\n,a,1\n,b,2\n2\n,alone,0\n";
  auto group = loadTable<StoreTable_Group>(groups, groups);
  EXPECT_TRUE(group->findGroupUnit("a")->isParent());
  EXPECT_EQ(group->findGroupUnit("b")->parentStoreId, "a");
  EXPECT_EQ(group->findGroupUnit("b")->childStoreId, "c");
  EXPECT_EQ(group->findGroupUnit("c")->parentStoreId, "b");
  EXPECT_TRUE(group->findGroupUnit("c")->childStoreId.isEmpty());
  EXPECT_FALSE(group->findGroupUnit("alone"));
  LogLines log;
  group = make<StoreTable_Group>();
  // The entry without a store id is removed before linking, so a and b become direct neighbours.
  for (auto& row : readLines<StoreData_Group>("1\n,b,2\n,,1\n,a,1\n")) group->Add(row);
  group->OnPostLoadData(true);
  EXPECT_EQ(group->findGroupUnit("b")->parentStoreId, "a");
  EXPECT_EQ(loadTable<StoreMenuTable>("None,1\nPet,2\n", "Pet,2\n")->Count(), 1);
}

TEST_F(Stores, CountRebuyPricesUpToTheFirstGap) {
  std::string csv;
  // Pet lacks step 4 and stops at 3, Vehicle has 12 steps but the search ends at maxSteps, and
  // Item has no step 1. Find still reaches step 5 of Pet directly.
  for (int step : {1, 2, 3, 5}) csv += format("Pet,{0},Topaz,{0}\n", step);
  for (int step = 1; step <= 12; ++step) csv += format("Vehicle,{0},Topaz,7\n", step);
  csv += "Item,2,Topaz,7\n";
  auto rebuys = loadTable<RebuyTable>(csv, csv);
  EXPECT_EQ(rebuys->GetMaxRebuyCount(RewardItemType::Pet), 3);
  EXPECT_EQ(rebuys->GetMaxRebuyCount(RewardItemType::Vehicle), 10);
  EXPECT_EQ(rebuys->GetMaxRebuyCount(RewardItemType::Item), 0);
  EXPECT_EQ(rebuys->Find(RewardItemType::Pet, 5)->rebuyPrice, 5);
}

TEST_F(Stores, AssignItemsToTheFirstMatchingFilter) {
  std::string csv =
      "weapons\n,0,all,All\n,12,blades,SlotType,Equip_Weapon,Equip_Shield\n,13,none,KindType\n"
      "rest\n,14,worn,KindType,Equip,HPPotion\n";
  auto categories = loadTable<ExchangeCategoryTable>(csv + ",15,dropped\n", csv);
  // The sword gets 12 although the filter with id 0 comes first in the table; 0 is the answer for
  // ore, which no other filter takes.
  EXPECT_EQ(categories->GetFilterId(row(sword)), 12);
  EXPECT_EQ(categories->GetFilterId(row(potion)), 14);
  EXPECT_EQ(categories->GetFilterId(row(ore)), 0);
}

}  // namespace
}  // namespace KelvoBattleLib
