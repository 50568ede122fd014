#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace KelvoBattleLib {

// Combines several items into a reward, with a certain probability of success.
struct ItemCombineData : CSVTableData {
  Text id;
  Text rewardId;
  float probability = 0;
  float probabilityBoost = 0;  // probability if the boost item is used
  TexturePath icon;
  RewardType priceType = RewardType::None;
  int price = 0;
  ItemKindType itemKind{};  // kind, level and number of the items to combine
  int itemLevel = 0;
  int materialNum = 0;
  FIELDS(id, rewardId, probability, probabilityBoost, icon, priceType, price, itemKind, itemLevel, materialNum)

  float CalcSuccessProb(bool useBoost, float bonusRate) const;  // may be above 1
};
struct ItemCombineTable : DataTable<ItemCombineData> {
  static constexpr ItemType BoostItemType = ItemType::Pray_MoreTime_1;  // default; GameParameters may set another one
};

// Probability and required number for combining pets or vehicles of one grade.
struct CombineInfo : Record {
  GradeType grade{};
  float prob = 0;
  Text failRewardId;
  int reqNum = 4;
  int MaxCombineCount = 10;  // attempts per request
  FIELDS(grade, prob, failRewardId, reqNum, MaxCombineCount)

  int MaxMaterialNum() const { return reqNum * MaxCombineCount; }
  float CalcProb(float bonusRate) const;
};

// The probability of adding an option slot to an item, and its price.
struct SlotAddProbData : CSVTableData {
  int id = 0;  // number of the new slot
  float probGrade_C = 0, probGrade_B = 0, probGrade_A = 0, probGrade_S = 0, probGrade_RS = 0;
  int costGold = 0;
  FIELDS(id, probGrade_C, named("probGrade_D", probGrade_B), probGrade_A, probGrade_S, probGrade_RS, costGold)

  float getSlotAddProb(GradeType grade) const;
};
struct SlotAddProbTable : DataTable<SlotAddProbData> {
  float CalcSlotAddSuccessProb(int curSlotNum, ItemType slotAddItemType, GradeType grade) const;
};

// The probabilities of getting one to four options.
struct OptionNumProbabilityData : Record {
  float prob1 = 0, prob2 = 0, prob3 = 0, prob4 = 0;
  FIELDS(prob1, prob2, prob3, prob4)
};

}  // namespace KelvoBattleLib
