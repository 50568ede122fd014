#include "KelvoBattleLib/tables/items/StrengthenTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/random/RandomSelector.h"

namespace KelvoBattleLib {

RECORDS(IdentifyGradeCostData, StrengthGradeData)
TABLES(IdentifyGradeCostTable, StrengthGradeTable, StrengthenProbTable)

int IdentifyGradeCostTable::GetIdentifyCostCount(int rank, GradeType grade, bool highclass) const {
  auto row = Get(rank);
  return row ? (highclass ? row->highCounts : row->normalCounts).getClamped(int(grade) - 1) : 0;
}

float StrengthGradeTable::GetProbRate(int rank, GradeType grade) const {
  auto row = Get(rank);
  return row ? row->probRates.getClamped(int(grade) - 1) : 0;
}

void StrengthenProbData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  s.all("id, slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS", id, slotNums_C, slotNums_B, slotNums_A,
        slotNums_S, slotNums_RS);
  if (!s.reading()) {
    for (float& prob : probs) s("prob", prob);
    return;
  }
  probs = empty;
  while (!Cells::of(s).nextIsEmpty()) {
    float prob = 0;
    s("prob", prob);
    if (prob < 0) break;
    probs.add(prob);
  }
}

uint8_t StrengthenProbData::PickStrengthen(MersenneTwister& random) const {
  float left = random.Next(0.0f, probs.sum());
  for (int level = 0; level < probs.size(); ++level) {
    if (left < probs[level]) return uint8_t(level);
    left -= probs[level];
  }
  return 0;
}

OptionSlotNum StrengthenProbData::PickOptionSlotNum(GradeType grade) const {
  auto& weights = grade == GradeType::B    ? slotNums_B
                  : grade == GradeType::A  ? slotNums_A
                  : grade == GradeType::S  ? slotNums_S
                  : grade == GradeType::RS ? slotNums_RS
                                           : slotNums_C;
  return weights.isEmpty() ? OptionSlotNum::Num1 : OptionSlotNum(RandomSelector::select(weights));
}

}  // namespace KelvoBattleLib
