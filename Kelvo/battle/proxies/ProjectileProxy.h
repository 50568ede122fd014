#pragma once
#include "Kelvo/effects/IEffectHolder.h"

namespace KelvoBattleLib {
class Projectile;
struct SkillTarget;
}  // namespace KelvoBattleLib

namespace Kelvo {

class WorldProxy;

// Draws a projectile on the way that the simulation gives it.
class ProjectileProxy : public Component, public IEffectHolder, public IEffectStarter {
 public:
  static Live<ProjectileProxy> createProjectile(WorldProxy& worldProxy, Ref<Projectile> projectile);  // may be none
  const Ref<Projectile>& projectile() const { return projectile_; }
  void onFired();
  virtual void onEvent(std::string_view event, const SkillTarget& at);
  void destroy(bool hit);

  EffectPlace getSpawnArgs(const Text& attachto) const override;
  Vector3 soundPos() const override;
  uint64_t starterId() const override;

 private:
  Ref<Projectile> projectile_;
};

}  // namespace Kelvo
