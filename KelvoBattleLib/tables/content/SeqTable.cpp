/*
 * Gives each animation of a loaded row an effect path made from the unit's race and the
 * animation's name, and finds the animations of a race, or null.
 */
#include "KelvoBattleLib/tables/content/SeqTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(Seq, SeqData, TexEntry, FacialAni)
TABLES(SeqTable)

void SeqData::afterColumns() {
  for (auto [name, seq] : dic) asMutable(seq).effPath = EffectPath::createSeq(raceType, name);
}

Ptr<const Dict<Text, Ref<const Seq>>> SeqTable::GetSeqs(RaceType racetype) const {
  auto row = Get(racetype);
  return row ? &row->dic : nullptr;
}

}  // namespace KelvoBattleLib
