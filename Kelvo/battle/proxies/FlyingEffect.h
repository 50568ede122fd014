#pragma once
#include "Kelvo/battle/proxies/IProjectileShooter.h"
#include "Kelvo/battle/proxies/ProjectileProxyPos.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

class RendererEffectTargetGroup;

// Effects of a projectile. A copy may outlive the projectile.
struct ShotEffects {
  Ref<const EffectPath> path;
  uint64_t starterId = 0;
  bool isMine = false;  // fired by the player's side or by a boss
  Live<IEffectTarget> shooter;

  // Whether to show a placeholder: there is no effect data, and effects of this shooter are visible.
  bool needsStandIn() const;
  // Returns the id of the effect, or -1 if it wasn't created.
  int spawn(const char* key, Live<IEffectHolder> holder) const;
  void explode(const Vector3& pos) const;
};

// Base of effects that fly along a path and hold further effects. Turns towards the direction of flight.
class FlyingEffect : public Component, public IEffectHolder, public IEffectStarter {
 public:
  bool lockRotate = false;  // keeps the shooter's rotation
  FIELDS(lockRotate)

  const ShotEffects& effects() const { return effects_; }
  Live<IProjectileShooter> shooter() const { return shooter_; }
  const Vector3& currentPos() const { return currentPos_; }
  Vector3 getPathPos(float t) const { return startPos_ && targetPos_ ? pathPos(t) : currentPos_; }
  void destroy(bool hit);

  EffectPlace getSpawnArgs(const Text& attachto) const override;
  Vector3 soundPos() const override { return node().worldPos(); }
  bool cameraShakeOn() const override { return effects_.isMine; }
  std::optional<Vector3> getTrailPos(float rate, const Vector3&, const Vector3&) const override {
    return getPathPos(rate);
  }
  void playRendererEffect(const Text& name) override;
  void stopRendererEffect(const Text& name) override;
  uint64_t starterId() const override { return effects_.starterId; }
  void onDestroy() override;

 protected:
  virtual Vector3 pathPos(float t) const = 0;  // called only if both ends are set
  virtual Vector3 hitPos() const { return node().worldPos(); }
  virtual void endSubEffects() {}    // ends attached effects before the node is destroyed
  void placeAt(const Vector3& pos);  // sets the position without any movement
  void faceStart();
  void moveTo(const Vector3& pos);

  ShotEffects effects_;
  Live<IProjectileShooter> shooter_;
  Ref<ProjectileProxyPos> startPos_, targetPos_;

 private:
  Vector3 moveDir_, currentPos_, lastDirUpdatePos_;
  bool destroyed_ = false;
  Ref<RendererEffectTargetGroup> rendererEffects_;
};

}  // namespace Kelvo
