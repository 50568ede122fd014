/*
 * Sets up the monster state record and its table through macros.
 */
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"

#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(MonsterStateData)
TABLES(MonsterStateTable)

}  // namespace KelvoBattleLib
