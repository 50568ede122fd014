/*
 * Sets up the vehicle record and both vehicle tables through macros.
 */
#include "KelvoBattleLib/tables/units/VehicleTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(VehicleData, VehicleUpgradeTable)
TABLES(VehicleTable, VehicleUpgradeTable)

}  // namespace KelvoBattleLib
