/*
 * Checks and applies moves between inventory and warehouse. check() changes nothing and tests room
 * for one entry; the move functions don't call it, so callers have to ask first.
 */
#include "KelvoBattleLib/model/StorageRules.h"

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"

namespace KelvoBattleLib::StorageRules {

using enum WAREHOUSE_ACTION_TYPE;

static bool mayBeStored(const IBelongItem& entry) {
  // Only items carry a storage flag; among other entries just the wrapping paper is barred.
  auto* item = dynamic_cast<const ItemSchema*>(&entry);
  return item ? !item->noStorage() : entry.itemType() != wrappingPaper;
}

Refusal check(const TeamInfo& team, const IBelongItem& entry, WAREHOUSE_ACTION_TYPE way) {
  auto& row = *entry.data();
  // Taking something out needs only room, so an entry that may not be stored can still be
  // returned.
  if (way == TO_INVENTORY) return team.hasEmptyInventory(row, 1) ? Refusal::None : Refusal::InventoryFull;
  if (!mayBeStored(entry)) return Refusal::NoStorage;
  return team.hasEmptyWarehouse(row, 1) ? Refusal::None : Refusal::WarehouseFull;
}

void moveItem(TeamInfo& team, uint64_t id, WAREHOUSE_ACTION_TYPE way) {
  if (way == TO_INVENTORY)
    team.moveItemToInventory(id);
  else
    team.moveItemToStorage(id);
}

void moveMaterial(TeamInfo& team, ItemType type, int count, WAREHOUSE_ACTION_TYPE way) {
  if (way == TO_INVENTORY) {
    // Paying comes last because it throws if the source is short.
    team.inventory->addMaterial(type, count);
    team.warehouse->payMaterial(type, count);
  } else {
    team.warehouse->addMaterial(type, count);
    team.inventory->payMaterial(type, count);
  }
}

}  // namespace KelvoBattleLib::StorageRules
