#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

// How an item is identified: with a normal ticket, with a better one, or for a second time.
ENUM(IdentifyType, Normal, Boost, Reidentify);

// The probabilities of a tier, and its effect on the abilities of an item.
struct ItemTierData : CSVTableData {
  int tier = 0;
  float probNormal = 0, probHighclass = 0, probGotcha = 0, probReidentify = 0;
  List<float> craftProb;     // by job level of the crafter
  List<float> abilityRates;  // by ability
  int GetId() const { return tier; }
  bool isValid() const { return true; }  // 0 is a valid tier
  static bool isEnd(float rate) { return rate > -99.1f && rate < -98.9f; }
  FIELDS(named("id", tier), probNormal, probHighclass, probGotcha, probReidentify, craftProb, abilityRates)
  COLUMNS(tier, probNormal, probHighclass, probGotcha, probReidentify, exactly<10>(craftProb),
          filledCells(abilityRates, isEnd))

  float GetAbilityRate(int abilityIdx) const { return abilityRates.getClamped(abilityIdx); }
  float GetProb(IdentifyType type) const;
};

// Identify() and Craft() try the tiers from the highest down, and draw a random number for each. If all of them fail,
// the item has tier 0.
class ItemTierTable : public DataTable<ItemTierData> {
 public:
  static constexpr int MaxTier = 10;

  void OnPostLoadData(bool fromRawFiles) override;

  float GetAbilityRate(int tier, int levelValueIdx) const;
  uint8_t Identify(IdentifyType type, float multiple, MersenneTwister& random) const;
  uint8_t Craft(int jobLv, MersenneTwister& random, float multiple) const;

 private:
  template <class Chance>
  uint8_t pick(MersenneTwister& random, Chance chance) const;

  List<Ptr<const ItemTierData>> tiers_ = empty;  // highest first
};

// The weights of all tiers from 0, for items of one grade.
struct ProbByGrades : Record {
  GradeType grade{};
  List<float> probs;
  bool isNull() const { return grade == GradeType::None; }
  FIELDS(grade, probs)
  COLUMNS(grade, exactly<11>(probs))
};

// The tiers of items from a gotcha.
struct ItemTierProbByGotchaData : CSVTableDataMultiLine {
  int level = 0;  // item level
  List<Ref<const ProbByGrades>> probDatas = empty;
  int GetId() const { return level; }
  FIELDS(named("id", level), probDatas)
  COLUMNS(level, withFirst(lines(probDatas)))
};
struct ItemTierProbByGotchaTable : DataTable<ItemTierProbByGotchaData> {
  uint8_t PickTier(int itemLevel, GradeType grade) const;  // uses the generator of RandomSelector
};

}  // namespace KelvoBattleLib
