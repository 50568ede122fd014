/*
 * Checks both temporary containers. The TempInventory tests use a clock that moves only when told
 * to, so exact expiration times can be compared. The last test covers the stack limit of
 * TempInventoryScheme, which needs no clock.
 */
#include "KelvoBattleLib/model/items/TempInventory.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

constexpr auto ore = ItemType(4), potion = ItemType(5), sword = ItemType(8);

Ref<ItemSchema> item(uint64_t id, uint32_t expires = 0) {
  auto item = make<ItemSchema>(id, 0);
  item->type = int(sword);
  item->expiredTick = expires;
  return item;
}

class TempInventoryTest : public testing::Test {
 protected:
  // Declared before now, because members are initialized in this order and now must be read from
  // the fixed clock.
  FixedClock clock;
  uint32_t now = TimeUtil::GetCurrentUSec();
  TempInventory temp{7};
};

TEST_F(TempInventoryTest, GivesEachEntrySixHours) {
  EXPECT_EQ(temp.getExpirationTime(), 0u);
  // The 5 is overwritten, since addItem() sets its own time.
  auto first = item(100, 5);
  temp.addItem(first);
  clock.pass(60);
  // Another record with the same id is ignored, so the first one keeps the time from a minute ago.
  temp.addItem(item(100));
  EXPECT_EQ(temp.Count(), 1);
  EXPECT_EQ(first->expiredTick.value, now + 21600);

  auto stack = temp.addMaterial(ore, 3);
  clock.pass(60);
  EXPECT_EQ(temp.addMaterial(ore, 4), stack);
  EXPECT_EQ(stack->num, 7);
  EXPECT_EQ(stack->expiredTick.value, now + 60 + 21600);
  EXPECT_TRUE(temp.hasMaterial(ore, 7));
  // Asking for 0 of a type still requires an entry of that type.
  EXPECT_FALSE(temp.hasMaterial(ore, 8) || temp.hasMaterial(potion, 0));
  EXPECT_TRUE(temp.hasItem(sword, 1) && temp.hasItem(ore, 0));
  EXPECT_FALSE(temp.hasItem(sword, 2) || temp.hasItem(potion, 0));
  EXPECT_EQ(temp.getExpirationTime(), now + 21600);
}

TEST_F(TempInventoryTest, RemovesExpiredEntries) {
  auto late = item(1, now + 9), early = item(2, now);
  auto stack = make<MaterialSchema>(7, ore, 1);
  stack->expiredTick = now + 5;
  // The entries go in as late, stack, early, and belongs must put them in order by their times.
  for (Ref<IBelongItem> entry : {Ref<IBelongItem>(late), Ref<IBelongItem>(stack), Ref<IBelongItem>(early)})
    temp.add(entry);
  EXPECT_EQ(temp.belongs, (List<Ref<IBelongItem>>{early, stack, late}));
  EXPECT_EQ(temp.getExpiredBelong(), 2u);
  // The stack's time is reached exactly, while the late item has four seconds left.
  clock.pass(5);
  EXPECT_EQ(temp.getExpiredAll(), (List<uint64_t>{2, uint64_t(ore)}));
  EXPECT_EQ(temp.removeExpired().size(), 2);
  EXPECT_EQ(temp.belongs, List<Ref<IBelongItem>>{late});
  EXPECT_TRUE(temp.removeExpired().isAbsent());
}

TEST_F(TempInventoryTest, RemovesAnItemBeforeAStackWithTheSameId) {
  // This id equals the type of the ore stack added below, so both entries have the same ID.
  temp.addItem(item(uint64_t(ore)));
  temp.addItem(item(100));
  temp.addMaterial(ore, 1);
  TempInventory copy;
  copy.CopyFrom(temp);
  EXPECT_TRUE(temp.removeItem(uint64_t(ore)));
  EXPECT_TRUE(temp.findMaterial(ore));
  EXPECT_TRUE(temp.removeItem(uint64_t(ore)));
  EXPECT_FALSE(temp.removeItem(uint64_t(ore)));
  EXPECT_TRUE(temp.findItem(100));
  // The copy has its own lists and still holds all three entries. Here one call removes the item
  // and the stack, leaving the shared item 100 as in temp.
  copy.removeItems({uint64_t(ore)});
  EXPECT_EQ(copy.belongs, temp.belongs);
}

TEST_F(TempInventoryTest, NeedsRefreshBelongsAfterDeserialization) {
  temp.addItem(item(1));
  // Added directly, so the null entry stays in the list until refreshBelongs() runs on the other
  // side.
  temp.materials.add(nullptr);
  TempInventory back;
  fromBytes(toBytes(temp), back);
  // belongs isn't among the serialized fields, so it must be rebuilt from the two lists.
  EXPECT_TRUE(back.belongs.isEmpty());
  back.refreshBelongs();
  EXPECT_TRUE(back.findItem(1));
}

TEST(TempInventoryScheme, FillsStacksUpToTheirMaximum) {
  TempInventoryScheme temp;
  auto nums = [&] { return temp.materials.convertAll([](auto& stack) { return stack->num; }); };
  auto added = [](int num) { return List<Ref<MaterialSchema>>{make<MaterialSchema>(0, ore, num)}; };
  // One entry for the item and three for the 25000 ore.
  EXPECT_EQ(temp.calcNeedEmptyInventory({item(1)}, added(25000)), 4);
  temp.addMaterial(ore, 25000);
  EXPECT_EQ(nums(), (List<int>{10000, 10000, 5000}));
  // The last stack has room for exactly 5000; one more needs a new entry.
  EXPECT_EQ(temp.calcNeedEmptyInventory(nullptr, added(5000)), 0);
  EXPECT_EQ(temp.calcNeedEmptyInventory(nullptr, added(5001)), 1);
  // 5000 fill the last stack and the other 2000 start a new one.
  temp.addMaterial(ore, 7000);
  EXPECT_EQ(nums(), (List<int>{10000, 10000, 10000, 2000}));

  EXPECT_TRUE(temp.hasMaterial(ore, 32000));
  EXPECT_FALSE(temp.hasMaterial(ore, 32001) || temp.hasMaterial(potion, 0));
  // 32000 are held in all, but the first stack has only 10000, so 10001 is refused.
  EXPECT_FALSE(temp.removeMaterial(ore, 10001) || temp.removeMaterial(potion, 1));
  EXPECT_TRUE(temp.removeMaterial(ore, 10000));
  EXPECT_EQ(temp.countAllNumMaterials(), 22000);
}

}  // namespace
}  // namespace KelvoBattleLib
