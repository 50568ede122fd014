/*
 * Checks the store conditions on hand-made data. One test runs a table of prices and amounts
 * against a character with fixed gold, topaz and materials. The other narrows a single entry step
 * by step, so its later expectations depend on the filters set before them.
 */
#include "KelvoBattleLib/model/StoreRules.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"

namespace KelvoBattleLib {
namespace {

using enum BuyItem::ResultType;
// Two types are needed to tell a price in two materials from one that names the same material
// twice.
constexpr auto wood = ItemType(7), stone = ItemType(8);

TEST(StoreRules, ChecksEachPaymentType) {
  TeamInfo team;
  team.team = make<TeamTable>();
  team.team->gold = 2'500;
  team.team->topaz = 3;
  team.inventory = make<Inventory>(1);
  // At 2 wood and 2 stone per purchase, the 4 stones suffice for two purchases. When wood is named
  // twice, a purchase takes 4, and 9 wood also suffice for two.
  team.inventory->stackables = {make<MaterialSchema>(1, int(wood), 9), make<MaterialSchema>(1, int(stone), 4)};
  struct Case {
    StorePriceInfo price;
    int amount;
    BuyItem::ResultType result;
  };
  for (auto& [price, amount, result] : {
           // The list's element type is deduced from this entry, so it has to name Case. The
           // entries after it can then be plain braces.
           Case{{RewardType::Gold, 1'000}, 2, Ok},
           {{RewardType::Gold, 1'000}, 3, InsufficientGold},
           {{RewardType::Gold, 100'000}, 50'000, InsufficientGold},  // exceeds 32 bits
           {{RewardType::Gold, 1'000}, -1, Restricted},
           {{RewardType::Topaz, 4}, 1, InsufficientTopaz},
           {{RewardType::Material, 2, {wood, stone}}, 2, Ok},
           {{RewardType::Material, 2, {wood, stone}}, 3, InsufficientMaterial},
           {{RewardType::Material, 2, {wood, wood}}, 2, Ok},
           {{RewardType::Material, 2, {wood, wood}}, 3, InsufficientMaterial},
           {{RewardType::None, 0}, 1, Inactivated},
           {{RewardType::Exp, 0}, 1, InvalidPaymentType},
           {{RewardType::Level, 0}, 1, InvalidPaymentType},
           {{RewardType::Cash, 5}, 1, Ok},
       })
    EXPECT_EQ(StoreRules::checkPrice(team, price, amount), result) << int(price.paymentType) << " x " << amount;
}

TEST(StoreRules, FiltersByRaceLevelAndLimit) {
  RaceType archer("Archer"), saint("Saint");
  StoreData entry;
  // A new entry has no race filter and both level bounds at 0, which admits everyone.
  EXPECT_TRUE(StoreRules::isAvailableFor(entry, archer, 1));
  entry.racetypeFilters = {saint};
  EXPECT_FALSE(StoreRules::isAvailableFor(entry, archer, 1));
  EXPECT_TRUE(StoreRules::isAvailableFor(entry, saint, 1));
  entry.levelFilterMin = 10;
  entry.levelFilterMax = 20;
  // Both bounds are inclusive. The bool hides the function of the same name, but the call is
  // qualified and still finds the function.
  for (auto [level, isAvailableFor] : {std::pair(9, false), {10, true}, {20, true}, {21, false}})
    EXPECT_EQ(StoreRules::isAvailableFor(entry, saint, level), isAvailableFor) << level;
  // Without a restriction type the limit is ignored, and the result is the maximum int.
  EXPECT_GT(StoreRules::countLeft(entry, 1000), 1000);
  entry.restrictType = StoreRestrictType::Character;
  entry.restrictLimit = 3;
  EXPECT_EQ(StoreRules::countLeft(entry, 1), 2);
  // Four purchases against a limit of three leave 0, not a negative count.
  EXPECT_EQ(StoreRules::countLeft(entry, 4), 0);
}

}  // namespace
}  // namespace KelvoBattleLib
