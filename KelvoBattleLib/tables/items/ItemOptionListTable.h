#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace TovakCoreLib {
struct Colour;
}

namespace KelvoBattleLib {

struct ItemSchema;

// An option that can be added to a slot of an item.
struct ItemOptionListData : CSVTableData {
  int id = 0;
  ItemType itemId{};  // the stone that adds it
  MonsterAbilityType abilType = MonsterAbilityType::None;
  Ref<Amount> value = Amount::Point(0);
  int grade = 0;
  int gradeColor = 0;     // index in ItemUpgradeTable::optionColors
  float probability = 0;  // weight among the options of the same stone
  FIELDS(id, itemId, abilType, value, grade, gradeColor, probability)

  Colour getColor() const;
};

// The options of one stone, in table order.
class ItemOptionListUnit {
 public:
  using Options = List<Ptr<const ItemOptionListData>>;

  void insertNewData(const ItemOptionListData& newData);
  const Options& getItemOptionListData() const { return apDataList_; }
  Ptr<const ItemOptionListData> getItemOptionDataByRandom() const;  // picked by weight; null if all weights are 0

 private:
  Options apDataList_ = empty;
  List<float> apProbabilityList_ = empty;
};

class ItemOptionListTable : public DataTable<ItemOptionListData> {
 public:
  using Options = ItemOptionListUnit::Options;

  void OnPostLoadData(bool fromRawFiles) override;

  const Options& GetItemOptionListUnit(ItemType stone) const;  // absent if the stone has no options
  Ptr<const ItemOptionListData> getItemOptionDataByRandom(ItemType stone) const;
  // Sets the type to None and the amount to null if the option has no row.
  void getBuff(int option, MonsterAbilityType& type, Ref<Amount>& amount) const;
  int getGrade(int option) const;
  int getGradeTotal(const ItemSchema& item) const;
  Colour getOptionColor(int option) const;

 private:
  Dict<ItemType, ItemOptionListUnit> itemDic_ = empty;
};

}  // namespace KelvoBattleLib
