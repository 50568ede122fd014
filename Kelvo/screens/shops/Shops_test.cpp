/*
 * Checks the rules of the shops without a running game: which recipes are offered, and how many
 * pieces can be bought at once. The fixture loads the tables and gives the team the records that
 * the rules read, so a test has just to set gold, materials, known recipes or earlier purchases.
 * Windows are built from their plain templates and asked directly.
 */
#include "engine/ui/Plain.h"
#include "host/World.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/screens/shops/EventShopWindow.h"
#include "Kelvo/screens/shops/NpcShopWindow.h"
#include "Kelvo/ScreenTest.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {
namespace {

struct ShopTest : ScreenTest {
  ShopTest() {
    host::loadWorld("build/world", "data/shields.json");
    team->cash = make<CashSchema>();
    team->userPoints = make<UserPointsSchema>();
    team->inventory = make<Inventory>(7);
    team->craft = make<CraftInfo>();
    team->purchases = empty;
  }
  // The tables are shared through Data, so they are taken away again before another test runs.
  ~ShopTest() override { Data::use(nullptr); }
  static Ptr<const StoreData> entry(const char* id) { return Data::row<StoreTable>(id); }
};

TEST_F(ShopTest, OnlyNewRecipesAreSold) {
  auto sold = [&](const char* category) {
    List<Ptr<const StoreData>> goods = {entry("ringrecipe"), entry("linen"), entry("vestrecipe")};
    // A copy of the row, so that id and item differ but the category stays the same.
    StoreData known = *entry("ringrecipe");
    known.id = "ring_2";
    known.itemType = parseEnum<ItemType>("Ring_02");  // every character knows this recipe
    // The list points to a local object, so the ids are collected in a string before the lambda
    // returns.
    goods.add(&known);
    // Categories are listed in the order of their first recipe; linen, which isn't a recipe, adds
    // none.
    EXPECT_EQ(NpcShopWindow::craftCategoriesOf(goods), (List<Text>{"jewel", "armour"}));
    std::string ids;
    for (auto& one : NpcShopWindow::FilterList(goods, category, *team->craft)) ids += one->id.str() + " ";
    return ids;
  };
  EXPECT_EQ(sold("jewel"), "ringrecipe linen ");
  EXPECT_EQ(sold("armour"), "linen vestrecipe ");
  team->AddCraftAvailable(int(parseEnum<ItemType>("Ring_03")));
  // A recipe learned later stays in the list but moves behind the other goods, while ring_2 is
  // still left out.
  EXPECT_EQ(sold("jewel"), "linen ringrecipe ");
}

TEST_F(ShopTest, BuyableCountDependsOnPriceAndLimit) {
  using enum BuyItem::ResultType;
  auto& npc = addPlain<NpcShopDetailWindow>(canvas.node(), "detail");
  auto& pedlar = addPlain<EventShopDetailWindow>(canvas.node(), "pedlar");
  auto pelt = parseEnum<ItemType>("Wolf_Pelt");
  // The amounts are chosen to leave a remainder: 250 gold at 100 gives 2, and 7 pelts at 3 give 2.
  // Prices of 251 and 8 are just too high.
  team->team->gold = 250;
  team->inventory->addMaterial(pelt, 7);
  const struct {
    StorePriceInfo price;
    StoreCategory category;
    int limit, bought;  // per week; a negative limit means none
    BuyItem::ResultType result;
    int available;
  } cases[] = {
      {{RewardType::Gold, 100}, StoreCategory::Item, -1, 0, Ok, 2},
      {{RewardType::Gold, 251}, StoreCategory::Item, -1, 0, InsufficientGold, 0},
      {{RewardType::Gold, 10}, StoreCategory::CraftRecipe, -1, 0, Ok, 1},
      {{RewardType::Gold, 10}, StoreCategory::Item, 3, 2, Ok, 1},
      {{RewardType::Gold, 0}, StoreCategory::Item, -1, 0, Ok, 1},
      {{RewardType::Gold, -1}, StoreCategory::Item, -1, 0, Ok, 0},
      {{RewardType::Material, 3, {pelt}}, StoreCategory::Item, -1, 0, Ok, 2},
      {{RewardType::Material, 8, {pelt}}, StoreCategory::Item, -1, 0, InsufficientMaterial, 0},
      {{RewardType::Mileage, 1}, StoreCategory::Item, -1, 0, InvalidPaymentType, 0},
  };
  for (auto& each : cases) {
    StoreData data;
    // The index makes the id unique, so a purchase recorded for one case doesn't count against the
    // limit of another.
    data.id = format("entry{0}", &each - cases);
    data.priceInfo = each.price;
    data.category = each.category;
    if (each.limit >= 0) data.restrictType = StoreRestrictType::Character;
    data.restrictLimit = std::max(0, each.limit);
    data.restrictResetType = StoreRestrictResetType::Week;
    if (each.bought) team->AddPurchase(data.id, data.restrictResetType, each.bought);
    auto buyable = npc.buyableCount(data);
    EXPECT_EQ(buyable.result, each.result) << data.id.str();
    EXPECT_EQ(buyable.available, each.available) << data.id.str();
    auto special = pedlar.buyableCount(data).result;  // an event shop needs a limit for each item
    // A missing limit turns Ok into Restricted, but a lack of gold or material is reported first
    // and stays as it is.
    EXPECT_EQ(special, each.result == Ok && each.limit < 1 ? Restricted : each.result) << data.id.str();
  }
  // At most one piece at once leaves nothing to choose, so the slider is hidden; 0 keeps it
  // visible, just as 5 does.
  for (auto [maxCount, isSeen] : {std::pair(0, true), {1, false}, {5, true}}) {
    StoreData data;
    data.maxAmountPerBuy = maxCount;
    npc.SetItemOption(data, team->raceType);
    EXPECT_EQ(npc.countSlider->node().active(), isSeen) << maxCount << " at once";
  }
}

}  // namespace
}  // namespace Kelvo
