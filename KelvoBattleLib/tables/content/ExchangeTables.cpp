#include "KelvoBattleLib/tables/content/ExchangeTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ExchangeForcedTradableData)
TABLES(ExchangeForcedTradableTable)

}  // namespace KelvoBattleLib
