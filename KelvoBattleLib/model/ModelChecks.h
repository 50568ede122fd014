/*
 * Gives tests a table with five item rows, filled in the constructor before the test body runs,
 * and helpers to change a row or make an owned item of a type.
 */
#pragma once
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {

// Fixture with a small item table. Tests add any other tables that they need.
class WithItems : public WithTables {
 public:
  // No row is added for `unknown`, so it stands for a type that the table lacks.
  static constexpr auto sword = ItemType(1), ring = ItemType(2), hat = ItemType(3), ore = ItemType(4),
                        potion = ItemType(5), unknown = ItemType(6);

  WithItems() {
    using enum ItemSlotType;
    auto items = table<ItemTable>();
    add(*items, sword, ItemKindCategory::Equippment, ItemKindType::Equip, Equip_Weapon);
    add(*items, ring, ItemKindCategory::Equippment, ItemKindType::Accessory, Acc_Ring_cash_1);
    add(*items, hat, ItemKindCategory::Costume, ItemKindType::Costume, Costume_Hat);
    add(*items, ore, ItemKindCategory::Material, ItemKindType::Material, None);
    add(*items, potion, ItemKindCategory::Consumption, ItemKindType::HPPotion, None);
  }
  // Casts away const so that a test can change the table's own row. The type must be one of the
  // five added, because the result of Get() is dereferenced unchecked.
  ItemData& row(ItemType type) { return const_cast<ItemData&>(*table<ItemTable>()->Get(type)); }

  static Ref<ItemSchema> item(uint64_t id, ItemType type, ItemSlotType slot = ItemSlotType::None) {
    auto item = make<ItemSchema>(id, 0);
    item->type = int(type);
    item->equipedSlot = slot;
    return item;
  }

 private:
  static void add(ItemTable& table, ItemType id, ItemKindCategory category, ItemKindType kind, ItemSlotType slot) {
    auto row = make<ItemData>();
    row->id = id;
    row->kindCategory = category;
    row->kindType = kind;
    row->slot = slot;
    table.Add(row);
  }
};

}  // namespace KelvoBattleLib
