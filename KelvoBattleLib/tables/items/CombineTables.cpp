/*
 * Calculates the chances of combining items and of adding option slots from table rows. Combining
 * scales a base probability by a bonus, then adds the gain of the boost item. Adding a slot
 * multiplies the row's chance for the item's grade by the strength of the item used.
 */
#include "KelvoBattleLib/tables/items/CombineTables.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ItemCombineData, CombineInfo, SlotAddProbData, OptionNumProbabilityData)
TABLES(ItemCombineTable, SlotAddProbTable)

namespace {

// A bonus of zero or less leaves the probability as it is, so a negative rate never lowers it.
float withBonus(float prob, float bonusRate) { return bonusRate > 0 ? (bonusRate + 1) * prob : prob; }

}  // namespace

float ItemCombineData::CalcSuccessProb(bool useBoost, float bonusRate) const {
  float prob = withBonus(probability, bonusRate);
  // The boost adds a fixed difference that the bonus doesn't scale: with 0.3, boost 0.5 and bonus
  // 0.2 the result is 0.36 + 0.2 = 0.56.
  return useBoost ? prob + (probabilityBoost - probability) : prob;
}

float CombineInfo::CalcProb(float bonusRate) const { return withBonus(prob, bonusRate); }

float SlotAddProbData::getSlotAddProb(GradeType grade) const {
  switch (grade) {
    case GradeType::C:
      return probGrade_C;
    case GradeType::B:
      return probGrade_B;
    case GradeType::A:
      return probGrade_A;
    case GradeType::S:
      return probGrade_S;
    default:
      // Every grade not listed above ends here, GradeType::None included.
      return probGrade_RS;
  }
}

float SlotAddProbTable::CalcSlotAddSuccessProb(int curSlotNum, ItemType slotAddItemType, GradeType grade) const {
  constexpr int slotsToReach = 3;
  if (curSlotNum >= slotsToReach) return 0;
  // Rows are keyed by the slot to be added, so an item with one slot needs row 2.
  auto row = Get(curSlotNum + 1);
  auto item = Data::GetItemData(slotAddItemType);
  if (!row || !item || item->kindType != ItemKindType::SlotExpand) return 0;
  // An item value of 2 and a chance of 0.7 would give 1.4, hence the cap.
  return std::min(1.0f, item->exp->val * row->getSlotAddProb(grade));
}

}  // namespace KelvoBattleLib
