/*
 * Checks the queries on small hand-built rewards: which parts become entries and in what order,
 * how many slots they need, and what the log text looks like.
 */
#include "KelvoBattleLib/model/RewardInfoUtil.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace KelvoBattleLib {
namespace {

using Util = RewardInfoUtil;

TEST(RewardInfoUtil, ReturnsEntriesInDisplayOrder) {
  auto reward = make<RewardInfo>();
  EXPECT_TRUE(Util::IsEmpty(reward) && Util::IsGoldExpOnly(reward) && Util::IsEmpty(nullptr));
  EXPECT_EQ(Util::Count(reward) + Util::Count(nullptr), 0);
  // The gained experience is still 0 and has no entry, so gold is at index 0 until the next step
  // puts experience in front of it.
  reward->points->Add(RewardType::Gold, 1);
  EXPECT_EQ(Util::get(reward, 0).record, reward->points->vals[0]);
  reward->exp->gainExp = 10;
  EXPECT_FALSE(Util::IsEmpty(reward));
  EXPECT_TRUE(Util::IsGoldExpOnly(reward));
  reward->points->Add(RewardType::Crystal, 1);
  EXPECT_FALSE(Util::IsGoldExpOnly(reward));
  reward->pets = {make<PetSchema>(1, 7, "cat")};
  reward->craftRecipes = {ItemType(5)};
  // Experience, gold, crystal, pet and recipe take the indexes 0 to 4, which makes 5 the first
  // index out of range.
  EXPECT_EQ(Util::Count(reward), 5);
  EXPECT_EQ(Util::get(reward, 0).record, reward->exp);
  EXPECT_EQ(Util::get(reward, 3).record, reward->pets[0]);
  EXPECT_EQ(Util::get(reward, 4).recipe, ItemType(5));
  EXPECT_FALSE(Util::get(reward, 5));
  EXPECT_FALSE(Util::get(reward, -1));

  auto support = make<RewardInfo>();
  support->systemSupports = {make<SystemSupport>()};
  EXPECT_FALSE(Util::IsEmpty(support));
  EXPECT_EQ(Util::Count(support), 0);
}

TEST(RewardInfoUtil, CountsNeededSlotsAndBuildsSummary) {
  auto reward = make<RewardInfo>();
  reward->materials = {make<MaterialSchema>(7, 5, 1), make<MaterialSchema>(7, 6, 1)};
  reward->items = {make<ItemSchema>(), make<ItemSchema>()};
  // Two items plus material 6 need 3 slots, as material 5 is already held.
  EXPECT_EQ(Util::NeedInventorySpace(reward, [](ItemType type) { return type == ItemType(5); }), 3);
  EXPECT_EQ(Util::BuildSummary(reward), "pointKinds:0 items:2 materials:2 questScrolls:0 vehicles:0 pets:0 support:0 ");
  EXPECT_EQ(Util::BuildSummary(nullptr), "null");
}

}  // namespace
}  // namespace KelvoBattleLib
