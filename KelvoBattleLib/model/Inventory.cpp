/*
 * Lists the bag, temporary and warehouse records for the macro.
 */
#include "KelvoBattleLib/model/Inventory.h"

#include "KelvoBattleLib/model/ItemRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(Inventory, TempInventory, WarehouseInfo)

}  // namespace KelvoBattleLib
