#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Ranking by damage dealt, in a fight that many share.
class DamageRank {
 public:
  struct Elem : Record {
    uint32_t rank = 0;
    uint64_t teamId = 0;
    float dmg = 0;
    bool dirty = false;  // changed since it was made
    FIELDS(rank, named("playerId", teamId), dmg)
  };

  void Add(uint64_t teamId, float dmg);
  Ref<Elem> Get(uint64_t teamId) const;
  int GetRank(uint64_t teamId) const;  // 1 is the top, -1 for who dealt none; equal ones share the lower place
  // In the order of their first damage; ranks are the sender's to fill.
  List<Ref<Elem>> GetListToBroadcast(bool dirtyOnly) const;

 private:
  Dict<uint64_t, Ref<Elem>> elems_ = empty;
};

}  // namespace KelvoBattleLib
