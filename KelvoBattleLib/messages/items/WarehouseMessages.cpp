/*
 * Lists the warehouse requests and their replies, and includes the item records that the message
 * header only forward-declares.
 */
#include "KelvoBattleLib/messages/items/WarehouseMessages.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(warehouseMessages, LoadWarehouse, LoadWarehouse::Result, WarehouseItem, WarehouseItem::Result,
         WarehouseMaterial, WarehouseMaterial::Result, WarehouseSendItem, WarehouseSendItem::Result)

}  // namespace KelvoBattleLib
