/*
 * Answers questions about improving items from one set of rules: colours and frames of grades,
 * limits and prices of options, and the stones for restoring. Grade colours are parsed once after
 * loading, option colours at each call. Whether a stone can add an option also depends on the
 * item's data and on the option table, which is reached through Data.
 */
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"

#include <cmath>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(AddOptionToItemData)
TABLES(ItemUpgradeTable)

constexpr Colour clear{0, 0, 0, 0};

void ItemUpgradeTable::sync(ISynchronizer& s) {
  s.checkVersion(3);
  ISynchronizer::visitLists(s, *this);
}

void ItemUpgradeTable::OnPostLoadData(bool fromRawFiles) {
  // A text that is no colour becomes transparent but keeps its place, because the index is the
  // grade.
  itemColorsConverted = itemColors.convertAll([](auto& text) { return parseColour(text).value_or(clear); });
  KeyValueTable::OnPostLoadData(fromRawFiles);
}

// --- colours and frames of grades

Text ItemUpgradeTable::GetItemColorString(GradeType grade) const {
  // Grades past the end use the last text. The table may write colours with or without '#', so
  // "#ff0000" and "ff0000" give the same result.
  auto text = itemColors.getClamped(int(grade));
  return text.view().starts_with('#') ? Text(text.view().substr(1)) : text;
}

Colour ItemUpgradeTable::GetItemColor(GradeType grade) const {
  return itemColorsConverted.isEmpty() ? clear : itemColorsConverted.getClamped(int(grade));
}

Colour ItemUpgradeTable::getOptionColor(int idx) const { return parseColour(optionColors.get(idx)).value_or(Colour()); }

const TexturePath& ItemUpgradeTable::getEdgeSprites(std::string_view growthType, GradeType grade) const {
  // Static, because the function returns a reference that must outlive the call.
  static const TexturePath none;
  // A growth type wins over the grade, even over None.
  if (!growthType.empty()) return growthItemSprite;
  if (grade == GradeType::None) return none;
  // C has the value 1 and the first frame, so B gives place 1. None has returned before this and
  // therefore isn't logged.
  int place = int(grade) - 1;
  if (edgeSprites.has(place)) return edgeSprites[place];
  Logger::log(place < 0 ? "grade is negative" : "grade >= edgeSprites.Count");
  return none;
}

// --- options

int ItemUpgradeTable::getMaxOptionNum(OptionSlotNum num) const {
  auto data = getAddOptionToItemData(num);
  return data ? data->maxOptionNum : 0;
}

int ItemUpgradeTable::getOptionPrice(OptionSlotNum num) const {
  auto data = getAddOptionToItemData(num);
  return data ? data->coinPrice : 999999;
}

bool ItemUpgradeTable::CanAddOption(const ItemData& itemData) const {
  return itemData.kindType == ItemKindType::Equip || itemData.kindType == ItemKindType::Accessory;
}

bool ItemUpgradeTable::CanResetOption(const ItemSchema& item) const { return item.hasOption(); }

int ItemUpgradeTable::CanAddOptionToItem(const ItemSchema& targetItem, ItemType optionStone) const {
  auto data = targetItem.data();
  auto options = Data::table<ItemOptionListTable>();
  // A missing option table gives the same answer as an unsuitable item.
  if (!data || !CanAddOption(*data) || !options) return 1;
  auto& offered = options->GetItemOptionListUnit(optionStone);
  if (offered.isEmpty()) return 1;
  // optionSlotGrade is used as an index. Without an entry for it the limit is 0, so even an item
  // without options counts as full. This check comes first, so a full item gives 2 even if it has
  // the same ability.
  if (targetItem.getCurOptionCount() >= getMaxOptionNum(OptionSlotNum(targetItem.optionSlotGrade.value))) return 2;
  for (int slot = 0; slot < ItemSchema::MaxTotalSlotCount; ++slot) {
    int id = targetItem.GetOption(slot);
    auto option = id == 0 ? nullptr : options->Get(id);
    // Abilities are compared, not ids, so the same ability with another amount also counts. Ids
    // that the table doesn't know are passed over.
    if (option && option->abilType == offered.first()->abilType) return 3;
  }
  return 0;
}

// --- other improvements

std::pair<ItemType, int> ItemUpgradeTable::getRestoreStoneCount(float itemBase, int strengthen, int option,
                                                                bool subStone) const {
  auto& byStrengthen = subStone ? restoreStoneByStrengthen2 : restoreStoneByStrengthen;
  auto& byOption = subStone ? restoreStoneByOption2 : restoreStoneByOption;
  // Levels past the end of a list use its last value, and an empty list adds 0. With the list 1,
  // 2, level 9 and a base of 2.5 the sum is 4.5, which gives 4 stones.
  float sum = byStrengthen.getClamped(strengthen) + itemBase + byOption.getClamped(option);
  int count = toInt(std::nearbyint(double(sum)));  // rounds half to even
  return {subStone ? restoreStone2 : restoreStone, count};
}

bool ItemUpgradeTable::IsIdentifyTicket(ItemType id) const {
  return identifyPrice_normal.contains(id) || identifyPrice_highclass.contains(id);
}

}  // namespace KelvoBattleLib
