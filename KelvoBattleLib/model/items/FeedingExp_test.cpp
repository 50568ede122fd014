/*
 * Checks the experience from whole meals and the picking of food up to the maximum level. Short
 * strings describe the meals, and the tables list starting experience and expected results. The
 * maximum is reached at 100 + 200 + 300 = 600, as the requirement of the last level isn't needed
 * to get there.
 */
#include "KelvoBattleLib/model/items/FeedingExp.h"

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace KelvoBattleLib {
namespace {

// The levels require 100, 200, 300 and 400 experience.
class Meals : public WithItems {
 protected:
  Meals() {
    put<LevelTable>("pet\n,1,100\n,2,200\n,3,300\n,4,400\n");
    put(make<ItemStrengthenTable>());
    row(sword).exp = Amount::Point(50.9f);
    row(ring).exp = Amount::Rate(0.5f);
    row(ore).exp = Amount::Rate(0.333f);
  }
  // Each letter is one portion: s a sword, r a ring, o a single ore, and anything else an item
  // without a design row, which is skipped.
  FeedingExp::Food meal(std::string_view parts) {
    FeedingExp::Food food = empty;
    for (char part : parts)
      if (part == 'o')
        food.add(make<MaterialSchema>(0, ore, 1));
      else
        food.add(item(uint64_t(food.size()) + 1, part == 's' ? sword : part == 'r' ? ring : unknown));
    return food;
  }
  // The pet may be destroyed on return, because FeedingExp copies what it needs.
  static FeedingExp petWith(int exp) {
    PetSchema pet(1, 7, "cub");
    pet.exp = exp;
    return FeedingExp(pet);
  }
};

TEST_F(Meals, GiveRatesOfTheLevelReachedSoFar) {
  const struct {
    int exp;
    // Order matters: "rss" gives 50 + 50 + 50, but in "ssr" the swords reach level 2 first, so the
    // ring is worth half of 200, and the sum is 200.
    const char* parts;
    int expOfMeal;
    bool isFull;
  } cases[] = {{0, "", 0, false},     {0, "s?s", 100, false}, {0, "rss", 150, false}, {0, "ssr", 200, false},
               {0, "ooo", 99, false}, {90, "oo", 99, false},  {100, "r", 100, false}, {599, "s", 50, true},
               {590, "r", 150, true}, {9'999, "r", 200, true}};
  for (auto& it : cases) {
    auto feeding = petWith(it.exp);
    EXPECT_EQ(feeding.expOfMeal(meal(it.parts)), it.expOfMeal) << it.exp << it.parts;
    EXPECT_EQ(feeding.isFull(it.exp + it.expOfMeal), it.isFull) << it.exp << it.parts;
  }
  // A stack of three must give the same as three single ores, 33 each.
  FeedingExp::Food stack = {make<MaterialSchema>(0, ore, 3)};
  EXPECT_EQ(petWith(0).expOfMeal(stack), 99);
}

TEST_F(Meals, ArePickedUntilTheMaximumLevel) {
  const struct {
    int exp;
    // Experience from food picked earlier counts, too: 500 + 99 is one short of the maximum, so
    // one more sword is taken, while 500 + 100 needs none.
    double before;
    const char* offered;
    int picked;
    bool isFull;
    double gained;
  } cases[] = {{0, 0, "?ss", 2, false, 101.8},  {500, 0, "sssss", 2, true, 101.8}, {500, 99, "sss", 1, true, 149.9},
               {500, 100, "sss", 0, true, 100}, {600, 0, "", 0, true, 0},          {0, 0, "", 0, false, 0}};
  for (auto& it : cases) {
    FeedingExp::Food picked = empty;
    double gained = it.before;
    EXPECT_EQ(petWith(it.exp).pick(meal(it.offered), picked, gained), it.isFull) << it.exp << it.offered;
    EXPECT_EQ(picked.size(), it.picked) << it.exp << it.offered;
    EXPECT_NEAR(gained, it.gained, 0.001) << it.exp << it.offered;
  }
}

}  // namespace
}  // namespace KelvoBattleLib
