/*
 * Sets up the pet record and its table through macros.
 */
#include "KelvoBattleLib/tables/units/PetTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(PetData)
TABLES(PetTable)

}  // namespace KelvoBattleLib
