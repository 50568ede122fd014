/*
 * Builds an index of facial animations by group and name after loading. Rows that lack either are
 * logged and left out of the index, but stay in the table.
 */
#include "KelvoBattleLib/tables/presentation/FacialAniTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

TABLES(FacialAniTable)

void FacialAniTable::OnPostLoadData(bool) {
  // Starts afresh, so that a repeated call leaves no pointers to earlier rows.
  tableByGroup_ = empty;
  for (auto [id, row] : GetAll()) {
    if (row->group.isAbsent() || row->name.isAbsent())
      Logger::error(format("FacialAniTable: {0} lacks its group or name", id));
    else
      tableByGroup_.getOrAdd(row->group).set(row->name, row.get());
  }
}

}  // namespace KelvoBattleLib
