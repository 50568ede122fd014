#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

struct ItemData;
struct ItemSchema;

// The number of tickets for identifying items of a rank, by grade from C. The last value also applies to higher grades.
struct IdentifyGradeCostData : CSVTableData {
  int rank = 0;
  List<int> normalCounts, highCounts;
  int GetId() const { return rank; }
  bool isValid() const { return true; }  // 0 is a valid rank
  FIELDS(named("id", rank), normalCounts, highCounts)
  COLUMNS(rank, exactly<5>(normalCounts), exactly<5>(highCounts))
};
struct IdentifyGradeCostTable : DataTable<IdentifyGradeCostData> {
  int GetIdentifyCostCount(int rank, GradeType grade, bool highclass) const;  // 0 if the rank has no row
};

// Factors for the probability of strengthening items of a rank, by grade as above.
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

// The probability of each grade for items of a rank, by grade as above.
struct ItemRankProbData : CSVTableData {
  int rank = 0;
  List<float> rewardProb, craftProb;
  int GetId() const { return rank; }
  bool isValid() const { return true; }
  FIELDS(named("id", rank), rewardProb, craftProb)
  COLUMNS(rank, exactly<5>(rewardProb), exactly<5>(craftProb))
};
struct ItemRankProbTable : DataTable<ItemRankProbData> {
  float GetRewardProb(int rank, GradeType grade) const;
  float GetCraftProb(int rank, GradeType grade) const;
};

// Probability and cost of strengthening items of an ability grade, by target level.
struct ItemStrengthenData : CSVTableDataMultiLine {
  struct UpgradeData : Record {
    float successRate = 0;
    float damagedProb = 0;  // probability that a failure damages the item
    int strengthenCost = 0;
    FIELDS(successRate, damagedProb, strengthenCost)
  };

  GradeType grade{};
  List<Ref<const UpgradeData>> upgradeDatas;  // null for levels without a line
  GradeType GetId() const { return grade; }
  FIELDS(grade, upgradeDatas)

  Ptr<const UpgradeData> GetUpgradeData(int strengthen) const { return upgradeDatas.getClamped(strengthen).get(); }
};
class ItemStrengthenTable : public DataTable<ItemStrengthenData> {
 public:
  static constexpr int MaxStrengthen = 15;

  // Returns -1 if the item can't be strengthened to this level.
  int GetStrengthenCost(int targetStrengthen, const ItemData& itemData) const;
  float calcDamagedProb(int targetStrengthen, const ItemData& itemData, ItemType guardType) const;
  float CalcStrengthenSuccessProb(int targetStrengthen, ItemType stoneType, const ItemData& itemData,
                                  float guardStoneBonusRate, float bonusRate) const;
  float GetStrengthenExpRate(const ItemSchema&) const { return 1; }

 private:
  Ptr<const ItemStrengthenData::UpgradeData> stepTo(int targetStrengthen, const ItemData& itemData) const;
};

// The probabilities of strengthening levels and option slots for items from rewards.
struct StrengthenProbData : CSVTableData {
  Text id;
  List<float> slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS;  // weights of one to four slots
  List<float> probs;                                                        // weights of the levels from 0
  static bool isEnd(float prob) { return prob < 0; }
  FIELDS(id, slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS, probs)
  COLUMNS(id, slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS, filledCells(probs, isEnd))

  uint8_t PickStrengthen(MersenneTwister& random) const;
  // Returns -1 if all weights are 0. Uses the generator of RandomSelector.
  OptionSlotNum PickOptionSlotNum(GradeType grade) const;
};
struct StrengthenProbTable : DataTable<StrengthenProbData> {};

}  // namespace KelvoBattleLib
