#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ItemSetBuffData)
TABLES(ItemSetBuffTable)

ItemSetBuffTable::SetBuff ItemSetBuffTable::FindSetBuff(const ChrData&, const List<Ref<ItemSchema>>&) const {
  throw Error("not built");
}

}  // namespace KelvoBattleLib
