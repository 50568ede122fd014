/*
 * Looks up pictures by id, and reads the items of reward boxes from groups of cells on one or more
 * lines.
 */
#include "KelvoBattleLib/tables/presentation/ImgTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ImgData, ImgRewardBoxItem)
TABLES(ImgTable, ImgRewardBoxTable)

TexturePath ImgTable::getFieldImg(const Text& id) const {
  auto row = Get(id);
  return row ? row->img : TexturePath();
}

void ImgRewardBoxData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  s.sync(id);
  // For writing, this holds all items, which go on one line. For reading, it takes the items of
  // each line in turn.
  auto onLine = items;
  do {
    auto groups = untilEmpty(onLine);
    s.sync(groups);
    if (s.reading()) items.addAll(onLine);
  } while (s.reading() && Cells::of(s).nextLine());
}

}  // namespace KelvoBattleLib
