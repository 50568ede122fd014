/*
 * Connects the job records and their table with the shared table loader.
 */
#include "KelvoBattleLib/tables/items/JobTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(JobData)
TABLES(JobTable)

}  // namespace KelvoBattleLib
