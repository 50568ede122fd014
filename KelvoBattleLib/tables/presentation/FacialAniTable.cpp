#include "KelvoBattleLib/tables/presentation/FacialAniTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

TABLES(FacialAniTable)

void FacialAniTable::OnPostLoadData(bool) {
  tableByGroup_ = empty;
  for (auto [id, row] : GetAll()) tableByGroup_.getOrAdd(row->group).set(row->name, row.get());
}

}  // namespace KelvoBattleLib
