/*
 * Checks the wording of chances, the numbers of single attempts and the order in which a batch is
 * worked through. The first test calls the formatter alone; the others use a fixture that adds
 * items and sets their level directly. Replies are built by hand, so each result is chosen by the
 * test and not by chance.
 */
#include "Kelvo/screens/enhancement/strengthening/Strengthening.h"

#include "Kelvo/screens/items/BagTest.h"

namespace Kelvo {
namespace {

using EResult = StrengthenItem::EResult;

// 0.125f and 0.375f are exact in binary, so 12.5 and 37.5 are true halves and go to the even 12
// and 38. The cases with a row of nines cover the correction of rounding errors, and 1e-12f falls
// below the smallest value shown.
TEST(StrengthenChance, IsFormattedWithTheRightDigits) {
  const struct {
    float rate;
    const char* text;
  } cases[] = {
      {0, "0.0%"},
      {1, "100%"},
      {0.5f, "50%"},
      {0.2345f, "23%"},
      {0.125f, "12%"},
      {0.375f, "38%"},
      {0.0123f, "1.2%"},
      {0.01f, "1.0%"},
      {0.00123f, "0.123%"},
      {0.0005f, "0.05%"},
      {0.0075f, "0.75%"},
      {0.00099999f, "0.1%"},
      {0.0099999f, "1.0%"},
      {1e-7f, "0.00001%"},
      {1e-12f, "0.0%"},
      {0.07f, "7.0%"},
      {0.00012345f, "0.012345%"},
  };
  for (auto& [rate, text] : cases) EXPECT_EQ(Strengthening::GetPercentString(rate), text) << rate;
}

struct StrengthenRules : BagTest {
  Ref<ItemSchema> item(std::string_view name, int level) {
    auto added = addItem(name);
    added->strengthen = uint8_t(level);
    return added;
  }
};

// The level is the one the item has now, so 4 asks for the step to 5. Expected chances are written
// as factor times base: 0.8 for the worse stone, 1.1 for the guard, and 1 + 0.5 for the happy
// hour.
TEST_F(StrengthenRules, ComputesChancesAndPrices) {
  const struct {
    const char *about, *item;
    int level;
    const char *stone, *guard;
    float hotTime, success, destroy;
    int cost;
  } cases[] = {
      {"plain", "Crusader_Weapon_01", 4, "StrengthenStone_Weapon_01", "None", 0, 0.76f, 0.02f, 500},
      {"a worse stone", "Crusader_Weapon_01", 4, "StrengthenStone_01", "None", 0, 0.8f * 0.76f, 0.02f, 500},
      {"no stone", "Crusader_Weapon_01", 4, "None", "None", 0, 0, 0.02f, 500},
      {"a guard", "Crusader_Weapon_01", 4, "StrengthenStone_Weapon_01", "Guard_Amber", 0, 1.1f * 0.76f, 0, 500},
      {"a happy hour", "Crusader_Weapon_01", 9, "StrengthenStone_Weapon_01", "None", 0.5f, 1.5f * 0.46f, 0.12f, 1000},
      {"never more than sure", "Crusader_Weapon_01", 1, "StrengthenStone_Weapon_01", "None", 0.5f, 1, 0, 200},
      {"as strong as can be", "Crusader_Weapon_01", 15, "StrengthenStone_Weapon_01", "None", 0, 0, 0, 0},
  };
  for (auto& it : cases) {
    auto next =
        Strengthening::getAttempt(*team, *item(it.item, it.level), typeOf(it.stone), typeOf(it.guard), it.hotTime);
    EXPECT_EQ(next.possible, it.level < 15) << it.about;
    EXPECT_NEAR(next.success, it.success, 1e-6f) << it.about;
    EXPECT_NEAR(next.destroy, it.destroy, 1e-6f) << it.about;
    EXPECT_EQ(next.cost, it.cost) << it.about;
  }
  // This item was never added to the bag, which alone makes the attempt impossible.
  auto stranger = ItemSchema::createTmp(typeOf("Crusader_Weapon_01"));
  EXPECT_FALSE(Strengthening::getAttempt(*team, *stranger, {}, {}, 0).possible);

  // The weapon lacks two levels, and the ring is already at 5 and adds nothing.
  auto total = Strengthening::getTotal({item("Crusader_Weapon_01", 3), item("Ring_01", 5)}, 5);
  EXPECT_EQ(total.steps, 2);
  EXPECT_EQ(total.gold, 2 * 500) << "each step must be priced like the last one";
}

TEST_F(StrengthenRules, ItemsOfTheLowestLevelGoFirst) {
  auto a = item("Crusader_Weapon_01", 2), b = item("Ring_01", 2), c = item("Belt_01", 4);
  Strengthening::Rounds rounds({a, b, c});
  using Ids = List<uint64_t>;
  // Checks the target and the Ids before it feeds in the results, so each call also tests what the
  // previous one left behind.
  auto round = [&](int target, const Ids& ids, std::initializer_list<std::pair<Ref<ItemSchema>, EResult>> results) {
    EXPECT_EQ(rounds.GetCurTargetStrengthen(), target);
    EXPECT_EQ(rounds.GetIds(target), ids) << target;
    StrengthenItemMulti::Result reply;
    for (auto& [item, result] : results) {
      auto elem = make<StrengthenItemMulti::ResultElem>();
      // A copy, so that a, b and c keep their first levels and the new ones are known to rounds
      // alone. The entry is found by the Id that the copy shares.
      elem->item = make<ItemSchema>(*item);
      if (result == EResult::Success) elem->item->strengthen = uint8_t(target);
      elem->result = result;
      reply.results.add(elem);
    }
    rounds.update(reply);
  };
  round(3, {a->Id, b->Id}, {{a, EResult::Success}, {b, EResult::Failed}});
  round(3, {b->Id}, {{b, EResult::Success}});
  // The weapon reaches 4 here and joins the belt in the next round, while the broken ring drops
  // out.
  round(4, {a->Id, b->Id}, {{a, EResult::Success}, {b, EResult::Destroyed}});
  round(5, {a->Id, c->Id}, {{a, EResult::Success}, {c, EResult::Success}});
  EXPECT_EQ(rounds.GetCurTargetStrengthen(), 6);
  EXPECT_TRUE(rounds.HasRemainItem());
  round(6, {a->Id, c->Id}, {{a, EResult::Destroyed}, {c, EResult::Destroyed}});
  EXPECT_GT(rounds.GetCurTargetStrengthen(), 15) << "must exceed the maximum level when no items are left";
  EXPECT_FALSE(rounds.HasRemainItem());
}

}  // namespace
}  // namespace Kelvo
