/*
 * Adds story pages from raw rows: each is copied, reduced to the table's language and put in place
 * of an earlier page with its id.
 */
#include "KelvoBattleLib/tables/presentation/LoginStoryTable.h"

#include "KelvoBattleLib/tables/Cells.h"

namespace KelvoBattleLib {

RECORDS(LoginStoryData)

void LoginStoryTable::SetFromRawData(const CSVTableData& csvData) {
  auto row = make<LoginStoryData>(dynamic_cast<const LoginStoryData&>(csvData));
  row->msg.SetNation(supportedLanguage(nation));
  Remove(row->id);
  Add(std::move(row));
}

}  // namespace KelvoBattleLib
