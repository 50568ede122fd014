#pragma once
#include <functional>
#include <vector>

#include "Kelvo/battle/proxies/FlyingEffect.h"

namespace KelvoBattleLib {
class Projectile;
struct ProjectileData;
struct SkillOperation;
}  // namespace KelvoBattleLib

namespace Kelvo {

class Combatant;
class WorldProxy;

// Displays a projectile on the path given by the simulation. It stays with the shooter until it is fired.
class ProjectileProxy : public FlyingEffect {
 public:
  // Returns null if the shooter has no model.
  static Live<ProjectileProxy> createProjectile(WorldProxy& worldProxy, Ref<Projectile> projectile);
  static Node& root();  // parent node of all projectiles

  const Ref<Projectile>& projectile() const { return projectile_; }
  const ProjectileData& data() const;
  void onFired();
  void carryShooter() const;  // moves the shooter's figure along, if the projectile is a dash
  virtual void onEvent(std::string_view event, const SkillTarget& at);

  // These attach the projectile to its shooter, and detach it again.
  void MakeReady(Combatant& /*shooter*/, Skill& /*skill*/, const SkillOperation& /*oper*/) { Attach(); }
  virtual void Attach();
  void Detach();
  Vector3 initMoveDir() const { return shooter_ ? shooter_->direction() : Vector3::forward; }

  void onFrame() override;
  void onDestroy() override;

 protected:
  virtual void spawnEffect();
  void endSubEffects() override;
  Vector3 pathPos(float t) const override;
  Vector3 hitPos() const override;
  const Ref<WorldProxy>& worldProxy() const { return worldProxy_; }

 private:
  // Starting point of a sub-effect that flies by itself. The effect keeps this object alive.
  class ArrowHolder final : public Object, public Living, public IEffectHolder, public IEffectStarter {
   public:
    ArrowHolder(const ProjectileProxy& from, const Vector3& pos, Callback<Node&> onSpawnedCallback);
    const Vector3 startPos;

    float radius() const override { return 0; }
    Vector3 soundPos() const override { return startPos; }
    bool cameraShakeOn() const override { return cameraShakeOn_; }
    uint64_t starterId() const override { return starterId_; }
    EffectPlace getSpawnArgs(const Text&) const override { return {.parent = root(), .localAddPos = startPos}; }
    std::optional<Vector3> getTrailPos(float rate, const Vector3&, const Vector3& targetPos) const override {
      return IEffectHolder::getTrailPos(rate, startPos, targetPos);
    }
    void onSpawned(Node& effect) override;
    Ref<Object> kept() override { return this; }

   private:
    const uint64_t starterId_;
    const bool cameraShakeOn_;
    const Callback<Node&> onSpawnedCallback_;
  };
  // An effect, or its placeholder.
  struct Part {
    Live<Node> object;
    int effId = -1;
    void end() const;
  };

  void init(WorldProxy& worldProxy, Ref<Projectile> projectile, IProjectileShooter& shooter);
  static Ref<ProjectileProxyPos> getTempStartPos(const IProjectileShooter& shooter, const Projectile& projectile);
  float calcProxyMoveT();
  void doSpawnSubEffects(ArrowHolder& holder, bool keep, const std::function<void(const Part&)>& onEff);
  void spawnArrow(const Vector3& pos, const Vector3& from, float delay);
  void spawnMissile(Monster& target);
  void spawnLightning(const Vector3& pos, const Vector3& addPos, float delay);

  Ref<WorldProxy> worldProxy_;
  Ref<Projectile> projectile_;
  std::vector<Part> parts_;  // effects that end with the projectile
  bool needsStandIn_ = false;
  bool wasFired_ = false;
  float lastMoveT_ = 0;        // last progress from the simulation, from 0 to 1
  float elapsedMoveTime_ = 0;  // seconds since then
};

}  // namespace Kelvo
