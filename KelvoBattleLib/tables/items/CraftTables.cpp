/*
 * Completes the crafting and extraction tables after loading and answers questions about recipes
 * and chances. Each row first derives fields from its own columns; then the table builds its lists
 * from the finished rows. These lists are emptied before they are filled, so a table can be loaded
 * again without duplicates. Where a job level has no row, the factor is 1 and changes nothing.
 */
#include "KelvoBattleLib/tables/items/CraftTables.h"

#include <algorithm>

#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/random/RandomSelector.h"

namespace KelvoBattleLib {

RECORDS(CraftMaterial, ExtractData, CraftData, CraftGradeProbData, CraftGradeProbJobData, ItemCraftProbMultiData)
TABLES(ExtractTable, CraftTable, CraftGradeProbTable, CraftGradeProbJobTable, ItemCraftProbMultiTable)

void ExtractData::afterColumns() {
  // Ids of pets and other types are not item names, so only these two types are parsed.
  bool isItem = extractType == ExtractType::Item || extractType == ExtractType::Costume;
  itemType = isItem ? parseEnum<ItemType>(id) : ItemType::None;
}

void ExtractTable::OnPostLoadData(bool fromRawFiles) {
  types_ = empty;
  for (auto [id, row] : GetAll())
    if (!types_.contains(row->extractType)) types_.addSorted(row->extractType);
  DataTable::OnPostLoadData(fromRawFiles);
}

// The parts are joined even if empty: a recipe without a category gets an id such as
// "Alchemy..MPPotion_01".
void CraftData::afterColumns() { notifierId = format("{0}.{1}.{2}", job, category, id); }

// A hidden recipe needs a team whose craft record lists it. Without a team or craft record it
// stays unavailable.
bool CraftData::IsAvailable(Ptr<const TeamInfo> teamInfo) const {
  return !hide || (teamInfo && teamInfo->craft && teamInfo->craft->availables.has(int(id)));
}

void CraftTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  list_ = empty;
  listByGroup_ = empty;
  categoriesByJob_ = empty;
  for (auto [id, row] : GetAll()) {
    list_.add(row.get());
    // A recipe with the groups 3 and 7 is entered under both.
    for (int group : row->craftGroup) listByGroup_.getOrAdd(group).add(row.get());
    auto& categories = categoriesByJob_.getOrAdd(row->job);
    if (!categories.contains(row->category)) categories.add(row->category);
  }
  // Only this list is sorted; the lists by group keep the order of the rows. Being stable, the
  // sort also keeps that order among recipes with equal levels.
  std::ranges::stable_sort(list_, {}, [](auto& recipe) { return recipe->reqJobLevel; });
}

OptionSlotNum CraftGradeProbTable::GetRandomOptionSlotNum(MersenneTwister& random, int type, float multiple) const {
  using enum OptionSlotNum;
  auto row = Get(type);
  if (!row) return Num1;
  int winner = RandomSelector::PickCascade(random, row->probs, [&](float prob) { return multiple * prob; });
  // The order matches the columns of the row, four slots first. If no probability wins, the index
  // finds no entry and the result is one slot.
  return List<OptionSlotNum>{Num4, Num3, Num2, Num1}.get(winner, Num1);
}

float CraftGradeProbJobTable::GetProbMultiple(int jobLevel) const {
  auto row = Get(jobLevel);
  return row ? row->multiple : 1;
}

float ItemCraftProbMultiTable::GetMultiRate(int jobLv) const {
  auto row = Get(jobLv);
  return row ? row->rate : 1;
}

}  // namespace KelvoBattleLib
