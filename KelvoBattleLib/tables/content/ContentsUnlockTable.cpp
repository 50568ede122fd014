#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(UnlockParam, ContentsUnlockData)
TABLES(ContentsUnlockTable)

int ContentsUnlockTable::GetDefaultTicket(ContentType content) const {
  auto row = Get(content);
  return row ? row->defaultTickets : 0;
}

int ContentsUnlockTable::GetRechargeableTime(ContentType content) const {
  auto row = Get(content);
  return row ? row->rechargeableTime : 0;
}

}  // namespace KelvoBattleLib
