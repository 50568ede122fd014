/*
 * Looks up damage factors by level difference and by the classes involved. After loading, the
 * level table keeps a second, sorted list of its rows, which find uses when no row matches
 * exactly. The class table reads its own columns, since one attacker may span several lines.
 */
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

RECORDS(ReduceData, DefenderHitRate)
TABLES(LevelDifferReduceTable, DamageClassAdTable)

void LevelDifferReduceTable::OnPostLoadData(bool fromRawFiles) {
  sortedList_ = empty;
  for (auto [lvDiff, row] : GetAll()) sortedList_.add(row.get());
  std::ranges::sort(sortedList_, {}, [](auto& row) { return row->lvDiff; });
  DataTable::OnPostLoadData(fromRawFiles);
}

Ptr<const ReduceData> LevelDifferReduceTable::find(int lvDiff) const {
  if (auto row = Get(lvDiff)) return row;
  // Any negative difference without a row takes the lowest row and any other the highest. With
  // rows -10, 0 and 3, -1 gives row -10 and 40 gives row 3.
  return sortedList_.getClamped(lvDiff < 0 ? 0 : sortedList_.size() - 1);
}

float LevelDifferReduceTable::getReduce(int lvDiff, bool attackerIsPlayer, bool targetIsPlayer) const {
  auto row = find(lvDiff);
  if (!row) return 0;
  // Equal flags cover both player against player and monster against monster.
  auto& rate = attackerIsPlayer == targetIsPlayer ? row->rate_pvp
               : attackerIsPlayer                 ? row->rate_playerToMob
                                                  : row->rate_mobToPlayer;
  // A rate of 120% counts as 1 here; getCCRate returns its rate unclamped.
  return MathHelper::Clamp01(rate->val);
}

float LevelDifferReduceTable::getCCRate(int lvDiff) const {
  auto row = find(lvDiff);
  return row ? row->rate_pvpCCRate->val : 0;
}

void DamageClassData::sync(ISynchronizer& s) {
  // Only the column form spreads over lines; other forms use the plain field list.
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  s("attackerId", attackerId);
  if (!s.reading()) return s.all("items", untilEmpty(items));
  items = empty;
  // Each line's list ends at its first empty defender, and reading goes on with the next line of
  // the same attacker.
  do {
    List<Ref<const DefenderHitRate>> ofLine;
    s.all("items", untilEmpty(ofLine));
    items.addAll(ofLine);
  } while (Cells::of(s).nextLine());
}

Ref<const DefenderHitRate> DamageClassData::GetClassInfo(RaceType defender) const {
  return items.getIf([&](auto& rate) { return rate->defender == defender; });
}

}  // namespace KelvoBattleLib
