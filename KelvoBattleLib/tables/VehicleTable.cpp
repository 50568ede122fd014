/*
 * Applies the RECORDS macro to VehicleData and VehicleUpgradeTable.
 */
#include "KelvoBattleLib/tables/VehicleTable.h"

#include "KelvoBattleLib/tables/Cells.h"

namespace KelvoBattleLib {

RECORDS(VehicleData, VehicleUpgradeTable)

}  // namespace KelvoBattleLib
