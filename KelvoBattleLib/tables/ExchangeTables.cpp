/*
 * Expands RECORDS for ExchangeForcedTradableData, with Cells.h included before it.
 */
#include "KelvoBattleLib/tables/ExchangeTables.h"

#include "KelvoBattleLib/tables/Cells.h"

namespace KelvoBattleLib {

RECORDS(ExchangeForcedTradableData)

}  // namespace KelvoBattleLib
