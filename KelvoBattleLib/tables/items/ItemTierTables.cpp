/*
 * Draws the tier of an item. Identifying and crafting each turn a row into a chance and share one
 * cascade over a list that is sorted once after loading. The gotcha table makes a single weighted
 * draw instead, from the list that matches item level and grade. When no row fits, the tier is 0.
 */
#include "KelvoBattleLib/tables/items/ItemTierTables.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/random/RandomSelector.h"

namespace KelvoBattleLib {

RECORDS(ItemTierData, ProbByGrades, ItemTierProbByGotchaData)
TABLES(ItemTierTable, ItemTierProbByGotchaTable)

float ItemTierData::GetProb(IdentifyType type) const {
  switch (type) {
    case IdentifyType::Normal:
      return probNormal;
    case IdentifyType::Boost:
      return probHighclass;
    case IdentifyType::Reidentify:
      return probReidentify;
  }
  return 0;
}

void ItemTierTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  // Cleared first, since loading again would otherwise add the rows a second time.
  tiers_ = empty;
  for (auto [tier, row] : GetAll()) tiers_.add(row.get());
  std::ranges::sort(tiers_, std::greater(), [](auto& row) { return row->tier; });
}

float ItemTierTable::GetAbilityRate(int tier, int levelValueIdx) const {
  auto row = levelValueIdx < 0 ? nullptr : Get(tier);
  return row ? row->GetAbilityRate(levelValueIdx) : 0;
}

template <class Chance>
uint8_t ItemTierTable::pick(MersenneTwister& random, Chance chance) const {
  // The cascade returns a place in tiers_, not a tier, so the tier is read from the row.
  auto row = tiers_.get(RandomSelector::PickCascade(random, tiers_, chance));
  return row ? uint8_t(row->tier) : 0;
}

uint8_t ItemTierTable::Identify(IdentifyType type, float multiple, MersenneTwister& random) const {
  return pick(random, [&](auto& row) { return row->GetProb(type) * multiple; });
}

uint8_t ItemTierTable::Craft(int jobLv, MersenneTwister& random, float multiple) const {
  // jobLv is itself the index; levels past the last column use the last chance.
  return pick(random, [&](auto& row) { return row->craftProb.getClamped(jobLv) * multiple; });
}

uint8_t ItemTierProbByGotchaTable::PickTier(int itemLevel, GradeType grade) const {
  auto row = Get(itemLevel);
  auto chances = row ? row->probDatas.getIf([&](auto& data) { return data->grade == grade; }) : nullptr;
  // The selected index is the tier. A negative result becomes 0, as -1 would turn into 255 in a
  // uint8_t.
  return chances ? uint8_t(std::max(RandomSelector::select(chances->probs), 0)) : 0;
}

}  // namespace KelvoBattleLib
