/*
 * Plays a whole sale by pressing buttons: it sets up a selection rule, picks what matches, sells
 * it and compares the bag and the gold with the expected result.
 */
#include "host/ClientSession.h"
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

struct SellingJourney : PlayTest {
  SellingJourney() : PlayTest({.fullBags = true}) {}
  static TeamInfo& team() { return *Session::getTeamInfo(); }
};

TEST_F(SellingJourney, SellsAFullBagSelectedByARule) {
  enter();
  press("tabInventory");
  press("Btn_Sell");
  press("Btn_Rules");
  press("categories/Item_00");
  press("categories/Item_00");
  for (auto* tab : {"Tab_Grades", "Tab_Classes", "Tab_Strength", "Tab_Slots"}) press(tab);
  press("equipment/Btn_Save");
  press("Btn_Back");
  press("Btn_Back");
  press("Btn_PickAll");

  auto isPicked = [](const ItemSchema& item) {
    auto& row = *item.data();
    return row.kindType == ItemKindType::Equip && row.slot != ItemSlotType::Equip_Weapon && row.grade <= GradeType::RS;
  };
  auto& items = team().inventory->items;
  // Counted before the sale. Locked items stay even if the rule matches them.
  auto left = items.count([&](auto& item) { return !isPicked(*item) || item->GetFlag(ItemFlag::Locked); });
  ASSERT_LT(left, items.size());
  // An item strengthened to 10 or more makes the confirmation appear that Btn_Yes answers below.
  ASSERT_TRUE(items.any([&](auto& item) { return isPicked(*item) && item->strengthen >= 10; }));
  auto gold = team().team->gold;
  press("Btn_SellThese");
  press("Btn_Yes");
  ASSERT_TRUE(wait([&] { return items.size() == left; })) << lastLines();
  EXPECT_GT(team().team->gold, gold);
  // Reads the balance kept by the server inside its own loop, to prove that both sides booked the
  // same amount.
  EXPECT_EQ(server->loop.call([&] { return server->sessions.front()->team->team->gold; }), team().team->gold);
}

}  // namespace
}  // namespace Kelvo
