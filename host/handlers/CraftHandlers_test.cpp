/*
 * Tests crafting through a client on a server with options.fullBags, and checks the recipe table
 * itself. The first test goes from refusals to a craft that leaves too little material for
 * another, so its steps depend on their order. It then seeds the random generator and looks at the
 * tiers, grades and goal progress of crafted equipment. The second test needs no client and only
 * reads the tables.
 */
#include <algorithm>
#include <climits>
#include <map>

#include "host/Goals.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace host {

TEST_F(LocalServer, CraftingRequiresSkillRecipeAndMaterials) {
  options.fullBags = true;
  restart();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto craft = [&](const char* name, int count) {
    CraftItem request;
    request.itemType = parseEnum<ItemType>(name);
    request.count = count;
    return client->ask(request);
  };
  EXPECT_THROW(craft("Crusader_Weapon_02", 1), Error) << "must require the job level";
  EXPECT_THROW(craft("Traveller_Body_03", 1), Error) << "must require the recipe";
  // 17 bars would need 17 * 3 = 51 pieces of material, while the 16 below need 48. INT_MAX tests
  // that the multiplication doesn't overflow into an affordable number.
  for (int count : {0, -1, 17, INT_MAX}) EXPECT_THROW(craft("Copper_Bar", count), Error) << count;
  auto reply = craft("Copper_Bar", 16);
  EXPECT_EQ(reply->removed[0]->num, 48);
  EXPECT_EQ(reply->reward->materials[0]->num, 16);
  auto bars = host->loop.call(
      [&] { return host->sessions.front()->team->inventory->countMaterial(parseEnum<ItemType>("Copper_Bar")); });
  EXPECT_EQ(bars, 50 + 16);
  // Sixteen tries at 5 each cost 80, which the reply reports as a negative change.
  EXPECT_EQ(reply->points[0]->point, -80);
  EXPECT_EQ(reply->exp, 80);
  EXPECT_THROW(craft("Copper_Bar", 1), Error) << "the remaining material isn't enough";

  // A fixed seed makes the tiers and grades drawn below repeatable.
  host->loop.call([] { MersenneTwister::instance().Initialize(2); });
  auto shields = craft("Crusader_Shield_01", 20)->reward->items;
  EXPECT_TRUE(shields.any([](auto& shield) { return shield->tier.value > 0; }));

  auto boots = craft("Wolf_Boots_01", 16)->reward->items;
  auto made = [&](GradeType grade) {
    return int(std::ranges::count_if(boots, [=](auto& pair) { return pair->data()->grade == grade; }));
  };
  EXPECT_GT(made(GradeType::C), 0);
  EXPECT_GT(made(GradeType::A), 0) << "some must be of a higher grade";
  // The progress of this achievement must equal the number of grade A boots in the reply.
  constexpr int gradeA = 26;
  EXPECT_EQ(host->loop.call([&] { return host->sessions.front()->team->achievement->getProgress(gradeA); }),
            made(GradeType::A));
}

TEST_F(LocalServer, BeginnersHaveRecipesInAllTrades) {
  std::map<JobType, int> levels;
  for (auto [id, recipe] : Data::table<CraftTable>()->GetAll()) {
    // try_emplace stores the level of a trade's first recipe and afterwards returns the stored
    // one, so levels of 10, 1 and 5 leave 10, 1 and 1.
    auto& lowest = levels.try_emplace(recipe->job, recipe->reqJobLevel).first->second;
    lowest = std::min(lowest, recipe->reqJobLevel);
  }
  for (auto [trade, lowest] : levels) EXPECT_EQ(lowest, 1) << toText(trade);
}

}  // namespace host
