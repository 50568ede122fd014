#pragma once
#include "Kelvo/battle/proxies/Combatant.h"

namespace Kelvo {

// The ring on the ground under whoever is picked. It comes from the pool, and returns there by itself when its
// combatant goes.
class TargetCircleEffect : public Component, public Combatant::IAttached {
 public:
  Live<Node> target;  // that it follows
  bool showAlways = false;

  void OnDead(Combatant& combatant) override;
  void OnDisapear(Combatant& combatant) override;
  void OnShow(bool show) override;
};

}  // namespace Kelvo
