#pragma once
#include "Kelvo/battle/proxies/Combatant.h"

namespace Kelvo {

class RotateTween;

// The ring on the ground below a selected unit. It returns to the pool by itself when the unit dies or disappears.
class TargetCircleEffect : public Component, public Combatant::IAttached {
 public:
  Live<RotateTween> rotate;  // turns faster while the unit moves
  FIELDS(rotate)
  Live<Node> target;  // the node to follow
  bool showAlways = false;

  void OnDead(Combatant&) override { returnToPool(); }
  void OnDisapear(Combatant&) override { returnToPool(); }
  void OnShow(bool show) override;
  void onFrame() override;

 private:
  void returnToPool();
  Vector3 lastPos_;
  float notMoved_ = 0;  // seconds
};

}  // namespace Kelvo
