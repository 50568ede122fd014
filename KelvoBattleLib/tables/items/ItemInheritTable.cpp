#include "KelvoBattleLib/tables/items/ItemInheritTable.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

TABLES(ItemInheritTable)

void ItemInheritData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  SYNC(s, grade, priceType, price, maxStrengthen, boostProb, boostProbAll);
  auto cell = [&](List<float>& list, int i) {
    float value = list.get(i);
    s("rate", value);
    if (s.reading()) list.set(i, value);
  };
  for (auto source : SupportedGrades) cell(jumpRates, int(source));
  for (int level = 15; level >= 0; --level) cell(decProbs, level);
}

float ItemInheritData::CalcProb(int strengthen, GradeType srcGrade, bool useBoost, ItemType boostType) const {
  if (useBoost && boostType == ItemType::Percent_Up_InheriteAll) return boostProbAll;
  float prob = decProbs.get(strengthen);
  if (useBoost) prob = prob + boostProb;
  return jumpRates.get(int(srcGrade)) * prob;
}

std::pair<RewardType, int> ItemInheritTable::GetCost(GradeType grade) const {
  auto row = Get(grade);
  return row ? std::pair(row->priceType, row->price) : std::pair(RewardType::Topaz, 0);
}

uint8_t ItemInheritTable::Inherit(GradeType srcGrade, GradeType targetGrade, uint8_t srcStrengthen,
                                  uint8_t targetStrengthen, MersenneTwister& random, bool useBoost,
                                  ItemType boostType) const {
  auto row = Get(targetGrade);
  if (!row) return 0;
  for (int level = std::min<int>(srcStrengthen, row->maxStrengthen); level > targetStrengthen; --level) {
    float prob = row->CalcProb(level, srcGrade, useBoost, boostType);
    if (prob >= random.NextFloat()) return uint8_t(level);
  }
  return targetStrengthen;
}

List<float> ItemInheritTable::GetProbToDisplay(GradeType srcGrade, GradeType targetGrade, uint8_t srcStrengthen,
                                               uint8_t targetStrengthen, bool useBoost, ItemType boostType) const {
  List<float> probs = empty;
  auto row = Get(targetGrade);
  if (!row) return probs;
  float remaining = 1;
  for (int level = std::min<int>(srcStrengthen, row->maxStrengthen); level > targetStrengthen; --level) {
    float prob = std::min(row->CalcProb(level, srcGrade, useBoost, boostType), 1.f);
    probs.set(level, std::min(remaining * prob, 1.f));
    remaining = remaining * (1 - prob);
  }
  probs.set(targetStrengthen, remaining);
  return probs;
}

}  // namespace KelvoBattleLib
