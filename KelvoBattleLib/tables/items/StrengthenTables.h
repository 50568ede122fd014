#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

// How many stones it takes to identify items of a rank, by grade from C on. Higher grades have the last value.
struct IdentifyGradeCostData : CSVTableData {
  int rank = 0;
  List<int> normalCounts, highCounts;
  int GetId() const { return rank; }
  bool isValid() const { return true; }  // 0 is a rank
  FIELDS(named("id", rank), normalCounts, highCounts)
  COLUMNS(rank, exactly<5>(normalCounts), exactly<5>(highCounts))
};
struct IdentifyGradeCostTable : DataTable<IdentifyGradeCostData> {
  int GetIdentifyCostCount(int rank, GradeType grade, bool highclass) const;  // 0 where it isn't offered
};

// A factor for the chance to strengthen items of a rank, by grade as above.
struct StrengthGradeData : CSVTableData {
  int rank = 0;
  List<float> probRates;
  int GetId() const { return rank; }
  bool isValid() const { return true; }
  FIELDS(named("id", rank), probRates)
  COLUMNS(rank, exactly<19>(probRates))
};
struct StrengthGradeTable : DataTable<StrengthGradeData> {
  float GetProbRate(int rank, GradeType grade) const;
};

// The strengthen level and the option slots that an item from a reward gets.
struct StrengthenProbData : CSVTableData {
  Text id;
  List<float> slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS;  // weights of one slot, two, three and four
  List<float> probs;                                                        // weights of the levels, from 0 on
  FIELDS(id, slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS, probs)

  uint8_t PickStrengthen(MersenneTwister& random) const;
  // -1 when all weights are 0. Draws from the selector's own generator.
  OptionSlotNum PickOptionSlotNum(GradeType grade) const;
};
struct StrengthenProbTable : DataTable<StrengthenProbData> {};

}  // namespace KelvoBattleLib
