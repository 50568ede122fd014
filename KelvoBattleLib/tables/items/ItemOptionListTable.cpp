#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/random/RandomSelector.h"

namespace KelvoBattleLib {

RECORDS(ItemOptionListData)
TABLES(ItemOptionListTable)

Colour ItemOptionListData::getColor() const {
  auto rules = Data::table<ItemUpgradeTable>();
  return rules ? rules->getOptionColor(gradeColor) : Colour();
}

// --- options of a stone

void ItemOptionListUnit::insertNewData(const ItemOptionListData& newData) {
  apDataList_.add(&newData);
  apProbabilityList_.add(newData.probability);
}

Ptr<const ItemOptionListData> ItemOptionListUnit::getItemOptionDataByRandom() const {
  return apDataList_.get(RandomSelector::select(apProbabilityList_));
}

void ItemOptionListTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  itemDic_ = empty;
  for (auto [id, row] : GetAll()) itemDic_.getOrAdd(row->itemId).insertNewData(*row);
}

const ItemOptionListTable::Options& ItemOptionListTable::GetItemOptionListUnit(ItemType stone) const {
  static const Options none;
  auto* unit = itemDic_.find(stone);
  return unit ? unit->getItemOptionListData() : none;
}

Ptr<const ItemOptionListData> ItemOptionListTable::getItemOptionDataByRandom(ItemType stone) const {
  auto* unit = itemDic_.find(stone);
  return unit ? unit->getItemOptionDataByRandom() : nullptr;
}

// --- single options

void ItemOptionListTable::getBuff(int option, MonsterAbilityType& type, Ref<Amount>& amount) const {
  auto row = Get(option);
  type = row ? row->abilType : MonsterAbilityType::None;
  amount = row ? row->value : nullptr;
}

int ItemOptionListTable::getGrade(int option) const {
  auto row = option == 0 ? nullptr : Get(option);
  return row ? row->grade : 0;
}

int ItemOptionListTable::getGradeTotal(const ItemSchema& item) const {
  int total = 0;
  for (int slot = 0; slot < ItemSchema::MaxTotalSlotCount; ++slot) total += getGrade(item.GetOption(slot));
  return total;
}

Colour ItemOptionListTable::getOptionColor(int option) const {
  auto row = Get(option);
  return row ? row->getColor() : Colour();
}

}  // namespace KelvoBattleLib
