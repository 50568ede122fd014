#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

struct ItemData;
struct ItemSchema;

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

// The chance of each grade for items of a rank, by grade as above.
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

// Chance and cost of strengthening items of an ability grade, by the level that they are to reach.
struct ItemStrengthenData : CSVTableDataMultiLine {
  struct UpgradeData : Record {
    float successRate = 0;
    float damagedProb = 0;  // when it fails
    int strengthenCost = 0;
    FIELDS(successRate, damagedProb, strengthenCost)
  };

  GradeType grade{};
  List<Ref<const UpgradeData>> upgradeDatas;  // levels without a line are absent
  GradeType GetId() const { return grade; }
  FIELDS(grade, upgradeDatas)

  Ptr<const UpgradeData> GetUpgradeData(int strengthen) const { return upgradeDatas.getClamped(strengthen).get(); }
};
class ItemStrengthenTable : public DataTable<ItemStrengthenData> {
 public:
  static constexpr int MaxStrengthen = 15;

  int GetStrengthenCost(int targetStrengthen, const ItemData& itemData) const;  // -1 where it isn't offered
  float calcDamagedProb(int targetStrengthen, const ItemData& itemData, ItemType guardType) const;
  float CalcStrengthenSuccessProb(int targetStrengthen, ItemType stoneType, const ItemData& itemData,
                                  float guardStoneBonusRate, float bonusRate) const;
  float GetStrengthenExpRate(const ItemSchema&) const { return 1; }

 private:
  Ptr<const ItemStrengthenData::UpgradeData> stepTo(int targetStrengthen, const ItemData& itemData) const;
};

// The strengthen level and the option slots that an item from a reward gets.
struct StrengthenProbData : CSVTableData {
  Text id;
  List<float> slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS;  // weights of one slot, two, three and four
  List<float> probs;                                                        // weights of the levels, from 0 on
  static bool isEnd(float prob) { return prob < 0; }
  FIELDS(id, slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS, probs)
  COLUMNS(id, slotNums_C, slotNums_B, slotNums_A, slotNums_S, slotNums_RS, filledCells(probs, isEnd))

  uint8_t PickStrengthen(MersenneTwister& random) const;
  // -1 when all weights are 0. Draws from the selector's own generator.
  OptionSlotNum PickOptionSlotNum(GradeType grade) const;
};
struct StrengthenProbTable : DataTable<StrengthenProbData> {};

}  // namespace KelvoBattleLib
