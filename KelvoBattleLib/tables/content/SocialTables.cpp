/*
 * Reads and writes chat emotions, whose columns depend on their type, and finds a nationality by
 * locale and server.
 */
#include "KelvoBattleLib/tables/content/SocialTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(NationData)
TABLES(EmotionTable, NationTable)

void EmotionData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  SYNC(s, id, icon, type);
  if (type == Type::Emoticon) {
    // An empty cell would otherwise leave the default of 1.
    if (s.reading()) timePerFrame = 0;
    SYNC(s, path, timePerFrame, w, h);
  } else {
    s.sync(ani);
    // An animation fills one cell where an emoticon fills four, so three are skipped to keep
    // written rows equally wide.
    if (!s.reading()) Cells::of(s).skip(3);
  }
}

void EmotionTable::OnPostLoadData(bool) {
  anis_ = emoticons_ = empty;
  for (auto [id, row] : GetAll()) (row->type == EmotionData::Type::Emoticon ? emoticons_ : anis_).add(row.get());
}

bool NationData::IsMatch(const Text& locale, int serverIdx) const {
  return locale == localeType && (serverIdxList.isEmpty() || serverIdxList.contains(serverIdx));
}

Nationality NationTable::FindNationality(const Text& locale, int serverIdx) const {
  // The first match in table order wins, so a row for all servers hides later ones of its locale.
  for (auto [id, row] : GetAll())
    if (row->IsMatch(locale, serverIdx)) return id;
  return Nationality::None;
}

}  // namespace KelvoBattleLib
