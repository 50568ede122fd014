/*
 * Checks how the selection treats its limit, stacks with equal values, paging, and callbacks that
 * remove entries.
 */
#include "KelvoBattleLib/model/items/ItemMaterialList.h"

#include <gtest/gtest.h>

namespace KelvoBattleLib {
namespace {

constexpr auto ore = ItemType(4);

TEST(ItemMaterialList, AddsToAnExistingStackEvenIfFull) {
  // Equal in all values but separate records, so they must not share an entry.
  auto stack = make<MaterialSchema>(7, ore, 9), other = make<MaterialSchema>(7, ore, 9);
  ItemMaterialList list;
  EXPECT_TRUE(list.AddMaterial(stack, 3, true, 1));
  EXPECT_TRUE(list.AddMaterial(stack, 2, true, 1));
  // Both calls need a new entry, one because `stack` is false and one because the record differs,
  // and the single place is taken.
  EXPECT_FALSE(list.AddMaterial(stack, 2, false, 1) || list.AddMaterial(other, 1, true, 1));
  EXPECT_FALSE(list.AddItem(make<ItemSchema>(1, 7), 1));
  EXPECT_TRUE(list.AddItem(make<ItemSchema>(1, 7), 0));
  EXPECT_EQ(list.getNumOfItem(stack), 5);
  EXPECT_EQ(list.getNumOfItem(other), 0);
  EXPECT_TRUE(list.AddMaterial(other, 4, true, 0));
  // The entry of the other record, with 3 + 2, satisfies this, as only the type matters. Its 5 and
  // the 4 added here aren't summed, so 6 fails.
  EXPECT_TRUE(list.hasMaterial(*other, 5));
  EXPECT_FALSE(list.hasMaterial(*other, 6));
  EXPECT_TRUE(list.hasItem(ItemSchema(1, 0)));
  EXPECT_FALSE(list.Get(-1) || list.Get(3));
  list.Remove(ore);
  EXPECT_EQ(list.Count(), 2);
  EXPECT_EQ(list.Get(1)->mat, other);
}

TEST(ItemMaterialList, PacksItsEntriesPageByPage) {
  ItemMaterialList list;
  for (uint64_t id : {1, 2, 3}) list.AddItem(make<ItemSchema>(id, 7), 0);
  for (int num : {4, 5}) list.AddMaterial(make<MaterialSchema>(7, ore, 9), num, true, 0);
  List<uint64_t> items;
  List<Ref<MaterialSchema>> mats;
  EXPECT_EQ(list.pack(&items, &mats, 0, 2), 2);
  EXPECT_EQ(items, (List<uint64_t>{1, 2}));
  // Begins at the third item, which is passed over for lack of a list but still counts as part of
  // the page.
  EXPECT_EQ(list.pack(nullptr, &mats, 2, 10), 5);
  ASSERT_EQ(mats.size(), 1);
  EXPECT_EQ(mats[0]->num, 9);
  EXPECT_EQ(mats[0]->teamId, 0u);
  EXPECT_EQ(list.pack(&items, &mats, 5, 10), -1);
  EXPECT_EQ(list.pack(&items, &mats, -1, 10), -1);
  EXPECT_EQ(items.size(), 2);
  EXPECT_EQ(list.pack(nullptr, nullptr, 3, 0), 4);  // a page has at least one entry, so paging always ends
}

TEST(ItemMaterialList, CanBeChangedDuringIteration) {
  ItemMaterialList list;
  for (int num : {4, 5}) list.AddMaterial(make<MaterialSchema>(7, ore, 9), num, true, 0);
  int sum = 0;
  list.forEach([&](ItemType type, int num) {
    sum += num;
    list.Remove(type);
  });
  EXPECT_EQ(sum, 9);
  EXPECT_EQ(list.Count(), 0);
}

}  // namespace
}  // namespace KelvoBattleLib
