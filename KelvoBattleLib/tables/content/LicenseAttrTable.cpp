/*
 * Supplies the record and table definitions for a table of ids with icons.
 */
#include "KelvoBattleLib/tables/content/LicenseAttrTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(LicenseAttrData)
TABLES(LicenseAttrTable)

}  // namespace KelvoBattleLib
