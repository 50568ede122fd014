#include "KelvoBattleLib/battle/Brain.h"

#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

Ref<IAggro> IAggro::plain() {
  struct PlainAggro : IAggro {
    void AddAggro(Monster& self, Monster& target, AggroType) override {
      if (!self.mainTarget()) self.SetMainTarget(&target);
    }
    void Update(Monster&, float) override {}
    void Clear(Monster& self) override { self.SetMainTarget(nullptr); }
  };
  static const Ref<IAggro> shared = make<PlainAggro>();
  return shared;
}

}  // namespace KelvoBattleLib
