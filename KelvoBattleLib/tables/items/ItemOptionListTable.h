#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

struct ItemSchema;

// What an option slot of an item can hold.
struct ItemOptionListData : CSVTableData {
  int id = 0;
  ItemType itemId{};  // the stone that gives it
  MonsterAbilityType abilType = MonsterAbilityType::None;
  Ref<Amount> value = Amount::Point(0);
  int grade = 0;
  int gradeColor = 0;     // a place among the option colours
  float probability = 0;  // its weight among the options of the stone
  FIELDS(id, itemId, abilType, value, grade, gradeColor, probability)
};

class ItemOptionListTable : public DataTable<ItemOptionListData> {
 public:
  using Options = List<Ptr<const ItemOptionListData>>;

  Options GetItemOptionListUnit(ItemType stone) const;  // none for a stone without options
  Ptr<const ItemOptionListData> getItemOptionDataByRandom(ItemType stone) const;
  void getBuff(int option, MonsterAbilityType& type, Ref<Amount>& amount) const;
  int getGrade(int option) const;
  int getGradeTotal(const ItemSchema& item) const;
};

}  // namespace KelvoBattleLib
