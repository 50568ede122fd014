#include "KelvoBattleLib/tables/content/SeqTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(Seq, TexEntry, FacialAni)
TABLES(SeqTable)

void SeqData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s("raceType", raceType);
  if (!s.reading()) {
    for (auto [name, seq] : dic) line.nextLine(), seq->sync(s);
    return;
  }
  while (line.nextLine()) {
    if (line.nextIsEmpty()) continue;
    auto seq = make<Seq>();
    seq->sync(s);
    seq->effPath = EffectPath::createSeq(raceType, seq->name);
    dic.set(seq->name, seq);
  }
}

Ptr<const Dict<Text, Ref<Seq>>> SeqTable::GetSeqs(RaceType racetype) const {
  auto row = Get(racetype);
  return row ? &row->dic : nullptr;
}

}  // namespace KelvoBattleLib
