/*
 * Answers lookups of counts and probabilities for identifying, crafting and strengthening items,
 * and draws random levels and slots for rewards. The simple queries fetch a row by rank and pick
 * the value for the grade, with 0 for a missing row. Strengthening goes through stepTo(), which
 * finds the row of the item's ability grade and in it the data of the target level.
 * ItemStrengthenData::sync() builds these rows from several lines, one for each level.
 */
#include "KelvoBattleLib/tables/items/StrengthenTables.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/random/RandomSelector.h"

namespace KelvoBattleLib {

RECORDS(IdentifyGradeCostData, StrengthGradeData, ItemRankProbData, ItemStrengthenData::UpgradeData, StrengthenProbData)
TABLES(IdentifyGradeCostTable, StrengthGradeTable, ItemRankProbTable, ItemStrengthenTable, StrengthenProbTable)

int IdentifyGradeCostTable::GetIdentifyCostCount(int rank, GradeType grade, bool highclass) const {
  auto row = Get(rank);
  // The first grade has the number 1 but the index 0. In a list of five values, a grade numbered 7
  // asks for index 6 and gets the last value, at index 4.
  return row ? (highclass ? row->highCounts : row->normalCounts).getClamped(int(grade) - 1) : 0;
}

float StrengthGradeTable::GetProbRate(int rank, GradeType grade) const {
  auto row = Get(rank);
  return row ? row->probRates.getClamped(int(grade) - 1) : 0;
}

float ItemRankProbTable::GetRewardProb(int rank, GradeType grade) const {
  auto row = Get(rank);
  return row ? row->rewardProb.getClamped(int(grade) - 1) : 0;
}

float ItemRankProbTable::GetCraftProb(int rank, GradeType grade) const {
  auto row = Get(rank);
  return row ? row->craftProb.getClamped(int(grade) - 1) : 0;
}

// --- strengthening

void ItemStrengthenData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s("grade", grade);
  if (!s.reading()) {
    bool first = true;
    for (int level = 0; level < upgradeDatas.size(); ++level) {
      if (!upgradeDatas[level]) continue;
      // The first level stays on the line that already has the grade; the others start a new line.
      if (!std::exchange(first, false)) line.nextLine();
      int number = level;
      s("strengthen", number);
      asMutable(upgradeDatas[level]).sync(s);
    }
    return;
  }
  do {
    int level = 0;
    s("strengthen", level);
    // The level is the index in the list, so a mistyped high number would make the list very long.
    if (level > 1000) throw Error("the level is too high");
    auto data = make<UpgradeData>();
    data->sync(s);
    upgradeDatas.set(level, data);
  } while (line.nextLine());
}

Ptr<const ItemStrengthenData::UpgradeData> ItemStrengthenTable::stepTo(int targetStrengthen,
                                                                       const ItemData& itemData) const {
  auto row = Get(itemData.GetAbilityGrade());
  return row ? row->GetUpgradeData(targetStrengthen) : nullptr;
}

int ItemStrengthenTable::GetStrengthenCost(int targetStrengthen, const ItemData& itemData) const {
  auto step = stepTo(targetStrengthen, itemData);
  return step ? step->strengthenCost : -1;
}

float ItemStrengthenTable::calcDamagedProb(int targetStrengthen, const ItemData& itemData, ItemType guardType) const {
  // A guard of any type rules out damage. The level is checked since the lookup clamps it and
  // would use the last step for a higher target.
  if (targetStrengthen > MaxStrengthen || guardType != ItemType::None) return 0;
  auto step = stepTo(targetStrengthen, itemData);
  return step ? step->damagedProb : 0;
}

float ItemStrengthenTable::CalcStrengthenSuccessProb(int targetStrengthen, ItemType stoneType, const ItemData& itemData,
                                                     float guardStoneBonusRate, float bonusRate) const {
  if (targetStrengthen > MaxStrengthen) return 0;
  auto stone = Data::GetItemData(stoneType);
  auto step = stepTo(targetStrengthen, itemData);
  auto grades = Data::table<StrengthGradeTable>();
  if (!stone || !step || !grades) return 0;
  float rate = grades->GetProbRate(itemData.rank, itemData.GetAbilityGrade());
  // The bonuses multiply. With a stone value of 1, a success rate of 0.5 and a grade factor of
  // 0.8, the result is 0.4; a guard bonus of 0.5 raises it to 0.6, and a further bonus of 1 to
  // 1.2, which is cut to 1.
  float prob = stone->exp->val * (step->successRate * rate);
  if (guardStoneBonusRate > 0) prob = (guardStoneBonusRate + 1) * prob;
  if (bonusRate > 0) prob = (bonusRate + 1) * prob;
  return std::min(prob, 1.f);
}

// --- items from rewards

uint8_t StrengthenProbData::PickStrengthen(MersenneTwister& random) const {
  // The weights needn't add up to 1. With weights 2, 3 and 5, a draw of 4 passes level 0, leaves 2
  // and stops at level 1, since 2 < 3.
  float left = random.Next(0.0f, probs.sum());
  for (int level = 0; level < probs.size(); ++level) {
    if (left < probs[level]) return uint8_t(level);
    left -= probs[level];
  }
  // Reached if there are no weights, if all are 0, or if rounding leaves a rest.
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
