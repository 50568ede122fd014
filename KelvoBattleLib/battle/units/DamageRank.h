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
  // Returns 1 for the top rank, or -1 without any damage. Players with equal damage share the lower rank.
  int GetRank(uint64_t teamId) const;
  // Returns the players in the order of their first damage. The sender fills in the ranks.
  List<Ref<Elem>> GetListToBroadcast(bool dirtyOnly) const;

 private:
  Dict<uint64_t, Ref<Elem>> elems_ = empty;
};

}  // namespace KelvoBattleLib
