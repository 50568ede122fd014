/*
 * Follows one warehouse of character 7 from filling to paying. Mixed entries are added twice with
 * a Clear() before each round, then items and costumes are filtered and removed, and finally the
 * stacks are changed. Later checks rely on the steps before them.
 */
#include "KelvoBattleLib/model/items/WarehouseInfo.h"

#include "KelvoBattleLib/model/ModelChecks.h"

namespace KelvoBattleLib {
namespace {

using Items = List<Ref<ItemSchema>>;

class Storage : public WithItems {
 protected:
  WarehouseInfo storage{7};
};

TEST_F(Storage, ClearAlsoRemovesCostumes) {
  auto cap = item(1, hat), blade = item(2, sword);
  Ref<IBelongItem> sent[] = {cap, blade, item(3, unknown), make<MaterialSchema>(0, ore, 3),
                             make<MaterialSchema>(0, potion, 1)};
  for (int times = 0; times < 2; ++times) {  // the screen clears and refills it each time it opens
    storage.Clear();
    EXPECT_FALSE(storage.findItem(1));
    for (auto& entry : sent) storage.add(entry);
  }
  EXPECT_EQ(storage.FindAllItems([](auto&) { return true; }), (Items{blade, cap}));
  // Blade, ore and potion take slots; the cap doesn't, and the unknown item wasn't stored.
  EXPECT_EQ(storage.GetCountAll(), 3);
  EXPECT_EQ(storage.calcNeedEmptyInventory({cap, blade}, {make<MaterialSchema>(0, ore, 9)}), 2);

  WarehouseInfo::CollectionMaterial swords{sword};
  EXPECT_EQ(storage.FindAllItems(swords), Items{blade});
  blade->SetFlag(ItemFlag::NoImprint);
  EXPECT_TRUE(storage.FindAllItems(swords).isEmpty());

  // Removing during the loop must not make it skip an item.
  storage.foreachAllItems([&](auto& thing) { storage.removeItem(thing->Id); });
  EXPECT_TRUE(storage.items.isEmpty() && storage.costumes.isEmpty());

  storage.setCountMaterial(ore, 8);
  EXPECT_EQ(storage.countMaterial(ore), 8);
  storage.setCountMaterial(ore, 0);
  storage.setCountMaterial(ore, 5);
  EXPECT_FALSE(storage.findMaterial(ore));

  storage.materials = {make<MaterialSchema>(7, ore, 10), nullptr, make<MaterialSchema>(7, ore, 10)};
  storage.removeInvalidItems();
  // Two stacks hold 20 ore: 15 is too much for the first alone, but can be paid from both, which
  // leaves 5.
  EXPECT_THROW(storage.removeMaterial(ore, 15), Error);
  storage.payMaterial(ore, 15);
  EXPECT_THROW(storage.payMaterial(ore, 6), Error);
  EXPECT_EQ(storage.countAllNumMaterials(), 5);
}

}  // namespace
}  // namespace KelvoBattleLib
