/*
 * Tests the storage rules against a character with very small containers. One test runs check() on
 * the same entries before and after the warehouse fills up, the other follows the counts of a
 * material through several moves.
 */
#include "KelvoBattleLib/model/StorageRules.h"

#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/TeamChecks.h"

namespace KelvoBattleLib {
namespace {

using enum WAREHOUSE_ACTION_TYPE;
using namespace StorageRules;

// The inventory has room for three entries, and the warehouse for one.
class StorageMoves : public WithCharacter {
 protected:
  // check() reads the entry's table row before anything else, so the wrapping paper needs one too.
  StorageMoves() { row(StorageRules::wrappingPaper, ItemKindType::Material); }
  void row(ItemType type, ItemKindType kind) {
    auto made = make<ItemData>();
    made->id = type;
    made->kindCategory = ItemKindCategory::Material;
    made->kindType = kind;
    table<ItemTable>()->Add(made);
  }
  static Ref<MaterialSchema> stack(ItemType type) { return make<MaterialSchema>(7, type, 1); }
  Inventory& bag = *character->inventory;
  WarehouseInfo& storage = *character->warehouse;
};

TEST_F(StorageMoves, AreRefusedWithoutRoomOrPermission) {
  auto blade = item(1, sword), bound = item(2, sword), clothes = item(3, hat);
  bound->SetFlag(ItemFlag::NoStorage);
  struct Case {
    const char* name;
    Ref<IBelongItem> entry;
    Refusal whenEmpty, whenFull;  // results before and after a stack of ore fills the warehouse
  };
  const Case cases[] = {
      {"an item", blade, Refusal::None, Refusal::WarehouseFull},
      {"a bound item", bound, Refusal::NoStorage, Refusal::NoStorage},
      {"a stack of a new type", stack(potion), Refusal::None, Refusal::WarehouseFull},
      {"a stack of a stored type", stack(ore), Refusal::None, Refusal::None},
      {"wrapping paper", stack(StorageRules::wrappingPaper), Refusal::NoStorage, Refusal::NoStorage},
  };
  storage.addItem(clothes);  // costumes take up no slot
  for (auto& one : cases) EXPECT_EQ(check(*character, *one.entry, TO_WAREHOUSE), one.whenEmpty) << one.name;
  // Takes the only slot. More ore still fits because it joins this stack, while a potion would
  // need a slot of its own.
  storage.addMaterial(ore, 5);
  for (auto& one : cases) EXPECT_EQ(check(*character, *one.entry, TO_WAREHOUSE), one.whenFull) << one.name;

  bag.addMaterial(potion, 1);
  // The potion and two rings fill all three places. The bound item is then refused for lack of
  // room and not for its flag, which counts only on the way into the warehouse.
  for (uint64_t id : {11, 12}) bag.addItem(item(id, ring));
  EXPECT_EQ(check(*character, *bound, TO_INVENTORY), Refusal::InventoryFull);
  EXPECT_EQ(check(*character, *stack(potion), TO_INVENTORY), Refusal::None);
}

TEST_F(StorageMoves, AddTheStackEvenIfTheSourceHasFewer) {
  // The bag goes from 7 to 4 to 6 and the storage from 3 to 1. The last move adds all 9 to the
  // storage, giving 10, before paying from the bag fails.
  bag.addMaterial(ore, 7);
  moveMaterial(*character, ore, 3, TO_WAREHOUSE);
  EXPECT_EQ(bag.countMaterial(ore), 4);
  moveMaterial(*character, ore, 2, TO_INVENTORY);
  EXPECT_EQ(bag.countMaterial(ore), 6);
  EXPECT_EQ(storage.countMaterial(ore), 1);
  EXPECT_THROW(moveMaterial(*character, ore, 9, TO_WAREHOUSE), Error);
  EXPECT_EQ(storage.countMaterial(ore), 10) << "a reply must add to the storage even if the bag has fewer";
}

}  // namespace
}  // namespace KelvoBattleLib
