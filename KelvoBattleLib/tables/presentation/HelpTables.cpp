/*
 * Applies the record and table macros to the types for death advice, tips and server order.
 */
#include "KelvoBattleLib/tables/presentation/HelpTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(DieHelpInfoData, TipData, TipTable, ServerOrderData)
TABLES(DieHelpInfoTable, TipTable, ServerOrderTable)

}  // namespace KelvoBattleLib
