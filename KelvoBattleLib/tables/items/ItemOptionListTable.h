#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace TovakCoreLib {
struct Colour;
}

namespace KelvoBattleLib {

struct ItemSchema;

// Option that a slot of an item can hold.
struct ItemOptionListData : CSVTableData {
  int id = 0;
  ItemType itemId{};  // the stone that gives it
  MonsterAbilityType abilType = MonsterAbilityType::None;
  Ref<Amount> value = Amount::Point(0);
  int grade = 0;
  int gradeColor = 0;     // a place among the option colours
  float probability = 0;  // its weight among the options of the stone
  FIELDS(id, itemId, abilType, value, grade, gradeColor, probability)

  Colour getColor() const;
};

// The options of one stone, in the order of the table.
class ItemOptionListUnit {
 public:
  using Options = List<Ptr<const ItemOptionListData>>;

  void insertNewData(const ItemOptionListData& newData);
  const Options& getItemOptionListData() const { return apDataList_; }
  Ptr<const ItemOptionListData> getItemOptionDataByRandom() const;  // by weight; none when they all weigh nothing

 private:
  Options apDataList_ = empty;
  List<float> apProbabilityList_ = empty;
};

class ItemOptionListTable : public DataTable<ItemOptionListData> {
 public:
  using Options = ItemOptionListUnit::Options;

  void OnPostLoadData(bool fromRawFiles) override;

  const Options& GetItemOptionListUnit(ItemType stone) const;  // none for a stone without options
  Ptr<const ItemOptionListData> getItemOptionDataByRandom(ItemType stone) const;
  // None of both for an option without a row.
  void getBuff(int option, MonsterAbilityType& type, Ref<Amount>& amount) const;
  int getGrade(int option) const;
  int getGradeTotal(const ItemSchema& item) const;
  Colour getOptionColor(int option) const;

 private:
  Dict<ItemType, ItemOptionListUnit> itemDic_ = empty;
};

}  // namespace KelvoBattleLib
