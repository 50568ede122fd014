#pragma once
#include "KelvoBattleLib/messages/items/WarehouseMessages.h"

namespace KelvoBattleLib {

struct IBelongItem;
struct TeamInfo;

// Rules for moving items between a character's inventory and the warehouse. Shared by clients and servers.
namespace StorageRules {

// Used for items sent to other characters; can't be moved to the warehouse.
constexpr auto wrappingPaper = ItemType(1359);

ENUM(Refusal, None, NoStorage, WarehouseFull, InventoryFull);
Refusal check(const TeamInfo& team, const IBelongItem& entry, WAREHOUSE_ACTION_TYPE way);

// Apply a move that the server has confirmed. If the source holds fewer than `count`, moveMaterial() still adds all of
// them to the destination, and then throws.
void moveItem(TeamInfo& team, uint64_t id, WAREHOUSE_ACTION_TYPE way);
void moveMaterial(TeamInfo& team, ItemType type, int count, WAREHOUSE_ACTION_TYPE way);

}  // namespace StorageRules

}  // namespace KelvoBattleLib
