#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

struct TeamInfo;

// A type of item and its number.
struct CraftMaterial : Record {
  ItemType type{};
  int count = 0;
  bool isNull() const { return type == ItemType(); }
  FIELDS(type, count)
};
struct ExtractedMaterial : CraftMaterial {};
struct ReturnStrengthenStoneData : CraftMaterial {};

// --- extracting materials

struct ExtractData : CSVTableData {
  Text id;  // id of a pet or vehicle, or name of an item
  ExtractType extractType{};
  bool disabled = false;
  int priceGold = 0;
  List<Ref<const CraftMaterial>> materials;  // the materials that are extracted
  ItemType itemType{};                       // only for items and costumes
  FIELDS(id, named("job", extractType), disabled, priceGold, materials, itemType)
  COLUMNS(id, extractType, disabled, priceGold, lenient(trailing<6>(materials)))
  void afterColumns() override;

  bool IsAvailable() const { return !disabled; }
};

class ExtractTable : public DataTable<ExtractData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;
  const List<ExtractType>& GetCategories() const { return types_; }  // types that have a row, sorted

 private:
  List<ExtractType> types_ = empty;
};

// --- crafting

struct CraftData : CSVTableData {
  ItemType id{};  // the crafted item
  Text rewardId;
  float prob = 0;  // 0 if crafting always succeeds
  JobType job{};
  Text category;  // a tab within the job
  bool disabled = false;
  int reqJobLevel = 0;
  RewardType priceType = RewardType::Gold;
  int price = 0;
  int exp = 0;  // experience for the job
  List<int> craftGroup;
  int craftCallGroup = 0;
  Ref<Amount> craftCallProb = Amount::Rate(0);
  int optionSlotNumProbType = 0;  // id of a CraftGradeProbTable row
  bool hide = false;              // hidden until the character has learned the recipe
  List<Ref<const CraftMaterial>> materials;
  Text notifierId;  // id of its notification badge
  FIELDS(id, rewardId, named("difficulty", prob), job, category, disabled, reqJobLevel, priceType, price, exp,
         craftGroup, craftCallGroup, craftCallProb, optionSlotNumProbType, hide, materials, notifierId)
  COLUMNS(id, rewardId, prob, job, category, disabled, reqJobLevel, priceType, price, exp, craftGroup, craftCallGroup,
          craftCallProb, optionSlotNumProbType, hide, lenient(trailing<6>(materials)))
  void afterColumns() override;

  float getProb() const { return craftCallProb->type == Amount::Type::RATE ? craftCallProb->val : 0; }
  bool IsAvailable(Ptr<const TeamInfo> teamInfo) const;
};

class CraftTable : public DataTable<CraftData> {
 public:
  using Recipes = List<Ptr<const CraftData>>;

  void OnPostLoadData(bool fromRawFiles) override;
  const Recipes& GetList() const { return list_; }  // sorted by required job level
  Recipes GetListByGroup(int group) const { return listByGroup_.get(group); }
  List<Text> GetCategories(JobType job) const { return categoriesByJob_.get(job); }

 private:
  Recipes list_ = empty;
  Dict<int, Recipes> listByGroup_ = empty;
  Dict<JobType, List<Text>> categoriesByJob_ = empty;
};

// The probabilities of getting four, three, two and one option slots.
struct CraftGradeProbData : CSVTableData {
  int id = 0;
  List<float> probs;
  FIELDS(id, probs)
  COLUMNS(id, exactly<4>(probs))
};
struct CraftGradeProbTable : DataTable<CraftGradeProbData> {
  OptionSlotNum GetRandomOptionSlotNum(MersenneTwister& random, int type, float multiple) const;
};

// The factor for these probabilities by job level.
struct CraftGradeProbJobData : CSVTableData {
  int level = 0;  // job level
  float multiple = 0;
  int GetId() const { return level; }
  FIELDS(named("id", level), multiple)
};
struct CraftGradeProbJobTable : DataTable<CraftGradeProbJobData> {
  float GetProbMultiple(int jobLevel) const;
};

struct ItemCraftProbMultiData : CSVTableData {
  int jobLv = 0;
  float rate = 0;
  int GetId() const { return jobLv; }
  bool isValid() const { return true; }
  FIELDS(jobLv, rate)
};
struct ItemCraftProbMultiTable : DataTable<ItemCraftProbMultiData> {
  float GetMultiRate(int jobLv) const;
};

}  // namespace KelvoBattleLib
