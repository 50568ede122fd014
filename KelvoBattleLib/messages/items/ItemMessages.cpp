/*
 * Lists the messages for using, equipping, selling and storing items for the macros.
 */
#include "KelvoBattleLib/messages/items/ItemMessages.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// ItemBox is nested in OpenBox but is a record, not a message: the request lists the boxes to open
// with it, and the reply those that were opened.
RECORDS(OpenBox::ItemBox)
MESSAGES(itemMessages, EquipItems, EquipItems::Result, UnequipItem, UnequipItem::Result, UseItem, UseItem::Result,
         UseTempObject, UseTempObject::Result, LockItem, LockItem::Result, FixItem, FixItem::Result, HideCostume,
         HideCostume::Result, SellItems, SellItems::Result, OpenBox, OpenBox::Result, ExpandInventory,
         ExpandInventory::Result, MoveInventoryFromTemp, MoveInventoryFromTemp::Result, TempItemExpired,
         TempItemExpired::Result)

}  // namespace KelvoBattleLib
