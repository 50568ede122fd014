#pragma once
#include "Kelvo/battle/proxies/Combatant.h"

namespace Kelvo {

class RotateTween;

// The ring on the ground under whoever is picked. It comes from the pool, and returns there by itself when its
// combatant goes.
class TargetCircleEffect : public Component, public Combatant::IAttached {
 public:
  Live<RotateTween> rotate;  // faster while its combatant moves
  FIELDS(rotate)
  Live<Node> target;  // that it follows
  bool showAlways = false;

  void OnDead(Combatant&) override { giveBack(); }
  void OnDisapear(Combatant&) override { giveBack(); }
  void OnShow(bool show) override;
  void onFrame() override;

 private:
  void giveBack();
  Vector3 lastPos_;
  float notMoved_ = 0;  // seconds
};

}  // namespace Kelvo
