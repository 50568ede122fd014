#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Ranking by damage dealt, for fights with many players.
class DamageRank {
 public:
  struct Elem : Record {
    uint32_t rank = 0;
    uint64_t teamId = 0;
    float dmg = 0;
    bool dirty = false;  // set by Add(), never reset here
    FIELDS(rank, named("playerId", teamId), dmg)
  };

  void Add(uint64_t teamId, float dmg);
  Ref<Elem> Get(uint64_t teamId) const;
  // 1 is the top, -1 means no damage; players with equal damage share the lower rank.
  int GetRank(uint64_t teamId) const;
  // In the order of the first damage. The sender fills in the ranks.
  List<Ref<Elem>> GetListToBroadcast(bool dirtyOnly) const;

 private:
  Dict<uint64_t, Ref<Elem>> elems_ = empty;
};

}  // namespace KelvoBattleLib
