#pragma once
#include "Kelvo/battle/proxies/FlyingEffect.h"

namespace KelvoBattleLib {
class Projectile;
}

namespace Kelvo {

class Combatant;
class ProjectileProxy;

// A missile of a volley, which follows its own target. Purely visual: the simulation decides what it hits. It is
// destroyed together with its effect.
class MissileProxy final : public FlyingEffect {
 public:
  void Fire(const ProjectileProxy& from, Combatant& target);

 private:
  Vector3 pathPos(float t) const override;
  Routine doUpdate();

  Ref<Projectile> projectile_;
  Handle flight_;
  float groundHeight_ = 0;
  float duration_ = 0, elapsed_ = 0;  // seconds
  float fireAngle_ = 0;
};

}  // namespace Kelvo
