/*
 * Plays through crafting by pressing the buttons: first copper bars from ore, then a sword from
 * these bars. The bars also raise the trade's level, which the sword needs. Counts taken before
 * each step are compared with those after it, so the presses depend on their order.
 */
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace Kelvo {
namespace {

struct CraftJourney : PlayTest {
  CraftJourney() : PlayTest({.fullBags = true}) {}
  static int64_t count(const char* name) {
    return Session::getTeamInfo()->inventory->countMaterial(parseEnum<ItemType>(name));
  }
};

TEST_F(CraftJourney, CraftsBarsAndASwordFromThem) {
  enter();
  auto& team = *Session::getTeamInfo();
  auto level = [&] { return team.team->GetJobLevel(JobType::Blacksmithing); };
  press("tabMainMenu");
  press("Btn_Craft");
  int64_t bars = count("Copper_Bar"), pelts = count("Wolf_Pelt"), gold = team.getPoint(RewardType::Gold);
  EXPECT_EQ(level(), 1);

  press("materials/Item_00");  // a material of the sword
  press("sources/Item_00");    // opens the recipe for it
  ASSERT_TRUE(wait([] { return bool(seen("Btn_BackTo")); }));
  press("count/count");  // sets half of the possible number
  // The bag holds 50 ore and a bar takes 3, so 16 are possible. Half of them is 8, and four more
  // presses make 12, which is above the 10 expected below.
  for (int i = 0; i < 4; ++i) press("count/plus");
  press("ItemCraftWindow/Btn_Make");
  ASSERT_TRUE(wait([&] { return count("Copper_Bar") > bars; })) << lastLines();
  int64_t made = count("Copper_Bar") - bars;
  EXPECT_GT(made, 10);
  EXPECT_EQ(count("Copper_Ore"), 50 - 3 * made);
  EXPECT_EQ(team.getPoint(RewardType::Gold), gold - 5 * made);
  EXPECT_EQ(level(), 2);
  press("Btn_Done");

  // Returns to the sword, from which the recipe for the bars was reached.
  press("Btn_BackTo");
  int swords = team.inventory->items.size();
  press("ItemCraftWindow/Btn_Make");
  ASSERT_TRUE(wait([&] { return team.inventory->items.size() > swords; })) << lastLines();
  EXPECT_EQ(team.inventory->items.last()->itemType(), parseEnum<ItemType>("Crusader_Weapon_02"));
  EXPECT_EQ(count("Copper_Bar"), bars + made - 4);
  EXPECT_EQ(count("Wolf_Pelt"), pelts - 4);
  press("Btn_Done");
}

}  // namespace
}  // namespace Kelvo
