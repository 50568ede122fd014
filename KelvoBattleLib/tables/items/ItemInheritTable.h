#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

// The probabilities that an item of this grade inherits the strengthening level of another item.
struct ItemInheritData : CSVTableData {
  GradeType grade{};
  RewardType priceType = RewardType::None;
  int price = 0;
  int maxStrengthen = 0;   // highest level that can be inherited
  float boostProb = 0;     // added to the probability of each level if a ticket is used
  float boostProbAll = 0;  // used instead of all probabilities with Percent_Up_InheriteAll
  List<float> jumpRates;   // factors by grade of the other item
  List<float> decProbs;    // probabilities by strengthening level
  GradeType GetId() const { return grade; }
  bool isValid() const { return true; }  // GradeType::None is a valid key
  FIELDS(grade, priceType, price, maxStrengthen, named("boostRate", boostProb), boostProbAll, jumpRates,
         named("decRates", decProbs))

  // Returns the probability of this level, provided that all higher ones have failed.
  float CalcProb(int strengthen, GradeType srcGrade, bool useBoost, ItemType boostType) const;
};

struct ItemInheritTable : DataTable<ItemInheritData> {
  std::pair<RewardType, int> GetCost(GradeType grade) const;

  // Returns the new strengthening level. Tries all levels above the current one, from the highest down, and draws a
  // random number for each.
  uint8_t Inherit(GradeType srcGrade, GradeType targetGrade, uint8_t srcStrengthen, uint8_t targetStrengthen,
                  MersenneTwister& random, bool useBoost, ItemType boostType) const;
  // Returns the probability of each level, beginning with 0. Empty if the grade has no row.
  List<float> GetProbToDisplay(GradeType srcGrade, GradeType targetGrade, uint8_t srcStrengthen,
                               uint8_t targetStrengthen, bool useBoost, ItemType boostType) const;
};

}  // namespace KelvoBattleLib
