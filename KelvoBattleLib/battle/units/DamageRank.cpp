/*
 * Sums up damage per team and computes ranks on demand, so Add() needs no sorting.
 */
#include "KelvoBattleLib/battle/units/DamageRank.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(DamageRank::Elem)

void DamageRank::Add(uint64_t teamId, float dmg) {
  auto& elem = elems_.getOrAdd(teamId, [&] {
    auto fresh = make<Elem>();
    fresh->teamId = teamId;
    return fresh;
  });
  elem->dmg += dmg;
  elem->dirty = true;
}

Ref<DamageRank::Elem> DamageRank::Get(uint64_t teamId) const { return elems_.get(teamId); }

int DamageRank::GetRank(uint64_t teamId) const {
  auto own = Get(teamId);
  if (!own) return -1;
  int rank = 0;
  // The own entry is counted too, so the top rank is 1. Damages of 90, 50 and 50 give the ranks 1,
  // 3 and 3.
  for (auto [id, elem] : elems_) rank += elem->dmg >= own->dmg;
  return rank;
}

List<Ref<DamageRank::Elem>> DamageRank::GetListToBroadcast(bool dirtyOnly) const {
  List<Ref<Elem>> list = empty;
  for (auto [id, elem] : elems_)
    if (elem->dirty || !dirtyOnly) list.add(elem);
  return list;
}

}  // namespace KelvoBattleLib
