#pragma once
#include "Kelvo/battle/proxies/FlyingEffect.h"

namespace KelvoBattleLib {
class Projectile;
}

namespace Kelvo {

class Combatant;
class ProjectileProxy;

// Missile of a volley, on its own way to a target that it follows. It is only a picture: what it hits is up to the
// simulation, and it ends with its effect.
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
