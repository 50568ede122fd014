#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

// Chances with which items of a grade take over the strengthening of others.
struct ItemInheritData : CSVTableData {
  GradeType grade{};
  RewardType priceType = RewardType::None;
  int price = 0;
  int maxStrengthen = 0;   // that they can get in this way
  float boostProb = 0;     // what a ticket adds to the chance of each level
  float boostProbAll = 0;  // the whole chance with Percent_Up_InheriteAll
  List<float> jumpRates;   // by the other item's grade
  List<float> decProbs;    // by level
  GradeType GetId() const { return grade; }
  bool isValid() const { return true; }  // None is a grade
  FIELDS(grade, priceType, price, maxStrengthen, named("boostRate", boostProb), boostProbAll, jumpRates,
         named("decRates", decProbs))

  // The chance that the item gets this level, once no higher one came up.
  float CalcProb(int strengthen, GradeType srcGrade, bool useBoost, ItemType boostType) const;
};

struct ItemInheritTable : DataTable<ItemInheritData> {
  std::pair<RewardType, int> GetCost(GradeType grade) const;

  // The item's new level. It tries the levels above its own from the highest down, with a draw for each.
  uint8_t Inherit(GradeType srcGrade, GradeType targetGrade, uint8_t srcStrengthen, uint8_t targetStrengthen,
                  MersenneTwister& random, bool useBoost, ItemType boostType) const;
  // The chance of each level, from 0 on; none without a row for the grade.
  List<float> GetProbToDisplay(GradeType srcGrade, GradeType targetGrade, uint8_t srcStrengthen,
                               uint8_t targetStrengthen, bool useBoost, ItemType boostType) const;
};

}  // namespace KelvoBattleLib
