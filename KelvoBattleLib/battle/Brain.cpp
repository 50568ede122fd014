/*
 * Provides the default choice of a target as one object shared by its users, which works because
 * it stores nothing itself: the target is kept in the unit.
 */
#include "KelvoBattleLib/battle/Brain.h"

#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

IAggro& IAggro::plain() {
  struct PlainAggro : IAggro {
    void AddAggro(Monster& self, Monster& target, AggroType) override {
      if (!self.mainTarget()) self.SetMainTarget(&target);
    }
    void Update(Monster&, float) override {}
    void Clear(Monster& self) override { self.SetMainTarget(nullptr); }
  };
  static PlainAggro shared;
  return shared;
}

}  // namespace KelvoBattleLib
