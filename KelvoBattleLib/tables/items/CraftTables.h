#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

struct TeamInfo;

// An item and how many of it.
struct CraftMaterial : Record {
  ItemType type{};
  int count = 0;
  bool isNull() const { return type == ItemType(); }
  FIELDS(type, count)
};
struct ExtractedMaterial : CraftMaterial {};
struct ReturnStrengthenStoneData : CraftMaterial {};

// --- taking things apart

struct ExtractData : CSVTableData {
  Text id;  // of a pet or vehicle, or the name of an item
  ExtractType extractType{};
  bool disabled = false;
  int priceGold = 0;
  List<Ref<const CraftMaterial>> materials;  // what comes out
  ItemType itemType{};                       // of an item or costume
  FIELDS(id, named("job", extractType), disabled, priceGold, materials, itemType)
  COLUMNS(id, extractType, disabled, priceGold, lenient(trailing<6>(materials)))
  void afterColumns() override;

  bool IsAvailable() const { return !disabled; }
};

class ExtractTable : public DataTable<ExtractData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;
  const List<ExtractType>& GetCategories() const { return types_; }  // those that the table has, in their order

 private:
  List<ExtractType> types_ = empty;
};

// --- making things

struct CraftData : CSVTableData {
  ItemType id{};  // what is made
  Text rewardId;
  float prob = 0;  // 0 is certain
  JobType job{};
  Text category;  // a tab of its job
  bool disabled = false;
  int reqJobLevel = 0;
  RewardType priceType = RewardType::Gold;
  int price = 0;
  int exp = 0;  // for the job
  List<int> craftGroup;
  int craftCallGroup = 0;
  Ref<Amount> craftCallProb = Amount::Rate(0);
  int optionSlotNumProbType = 0;  // a row of CraftGradeProbTable
  bool hide = false;              // until the character has learned it
  List<Ref<const CraftMaterial>> materials;
  Text notifierId;  // of its badge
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
  const Recipes& GetList() const { return list_; }  // by the job level that they require
  Recipes GetListByGroup(int group) const { return listByGroup_.get(group); }
  List<Text> GetCategories(JobType job) const { return categoriesByJob_.get(job); }

 private:
  Recipes list_ = empty;
  Dict<int, Recipes> listByGroup_ = empty;
  Dict<JobType, List<Text>> categoriesByJob_ = empty;
};

// The chances of four option slots, three, two and one.
struct CraftGradeProbData : CSVTableData {
  int id = 0;
  List<float> probs;
  FIELDS(id, probs)
  COLUMNS(id, exactly<4>(probs))
};
struct CraftGradeProbTable : DataTable<CraftGradeProbData> {
  OptionSlotNum GetRandomOptionSlotNum(MersenneTwister& random, int type, float multiple) const;
};

// Factor for these chances by the level of the job.
struct CraftGradeProbJobData : CSVTableData {
  int level = 0;  // of the job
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
