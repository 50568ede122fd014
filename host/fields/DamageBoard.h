#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/battle/units/DamageRank.h"

namespace host {

class Field;

// Ranking by damage, which all players of a field see. It is sent again after each change, but not more often than
// every two seconds.
class DamageBoard {
 public:
  explicit DamageBoard(Field& field) : field_(field) {}
  void add(uint64_t id, float damage);
  void advance();

 private:
  Field& field_;
  DamageRank ranking_;
  int64_t sendAt_ = 0;  // in game ticks; 0 if nothing has changed
};

}  // namespace host
