#pragma once
#include "KelvoBattleLib/messages/items/WarehouseMessages.h"

namespace KelvoBattleLib {

struct IBelongItem;
struct TeamInfo;

// Moves between a character's bag and the storage. Clients and servers decide them alike.
namespace StorageRules {

constexpr auto wrappingPaper = ItemType(1359);  // wraps what is sent to another character; it stays in the bag

ENUM(Refusal, None, NoStorage, WarehouseFull, InventoryFull);
Refusal check(const TeamInfo& team, const IBelongItem& entry, WAREHOUSE_ACTION_TYPE way);

// They move what the server has let go. Of a stack as many as it was asked for; should there be fewer, the goods arrive
// and it throws.
void moveItem(TeamInfo& team, uint64_t id, WAREHOUSE_ACTION_TYPE way);
void moveMaterial(TeamInfo& team, ItemType type, int count, WAREHOUSE_ACTION_TYPE way);

}  // namespace StorageRules

}  // namespace KelvoBattleLib
