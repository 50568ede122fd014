/*
 * Compiles the loader of BattleStatusTimeTable, which reads its rows from CSV.
 */
#include "KelvoBattleLib/tables/content/BattleStatusTimeTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(BattleStatusTimeData)
TABLES(BattleStatusTimeTable)

}  // namespace KelvoBattleLib
