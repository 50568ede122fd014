/*
 * Reads and writes the lines that NPCs say as table rows of several lines, and keeps just one
 * language of each text. A row passes the work on to its elements, which handle their own columns.
 */
#include "Kelvo/world/npcs/NpcChatBalloonTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/content/CombatantChatBalloonTable.h"

namespace Kelvo {

// An element without a type has no further columns.
void NpcChatBalloonElement::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  SYNC(s, type);
  if (!isNull()) SYNC(s, msg, seqid, voiceFile);
}

void NpcChatBalloonData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& cells = Cells::of(s);
  SYNC(s, id);
  if (!s.reading()) {
    for (int i = 0; i < elems.size(); ++i) {
      if (i > 0) cells.nextLine();
      elems[i]->sync(s);
    }
    return;
  }
  elems = empty;
  int groups = 5;
  do {
    for (int i = 0; i < groups; ++i) {
      auto elem = make<NpcChatBalloonElement>();
      elem->sync(s);
      // Groups without a type are dropped, so elems has no gaps and its indexes need not match the
      // groups in the table.
      if (!elem->isNull()) elems.add(elem);
    }
    groups = 1;
  } while (cells.nextLine());
}

Ref<NpcChatBalloonElement> NpcChatBalloonData::first(NpcChatType type) const {
  auto* found = elems.find([&](auto& elem) { return elem->type == type; });
  return found ? *found : nullptr;
}

void NpcChatBalloonTable::SetFromRawData(const CSVTableData& csvData) {
  auto row = make<NpcChatBalloonData>(dynamic_cast<const NpcChatBalloonData&>(csvData));
  for (auto& elem : row->elems) {
    elem = make<NpcChatBalloonElement>(*elem);  // copied, since the tables of other languages need their own texts
    elem->msg.SetNation(supportedLanguage(nation));
  }
  // An earlier row with this id has to go before the new one can take its place.
  Remove(row->id);
  Add(std::move(row));
}

}  // namespace Kelvo
