#pragma once
#include "Kelvo/battle/proxies/IProjectileShooter.h"
#include "Kelvo/battle/proxies/ProjectileProxyPos.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

class RendererEffectTargetGroup;

// The effects of one shot, which may outlive it.
struct ShotEffects {
  Ref<const EffectPath> path;
  uint64_t starterId = 0;
  bool isMine = false;  // the player's side's, or a boss's
  Live<IEffectTarget> shooter;

  bool needStandIn() const;  // nobody has made them, and the player wants to see this shooter's
  int spawn(const char* key, Live<IEffectHolder> holder) const;  // -1 for none
  void explode(const Vector3& pos) const;
};

// Base of effects that fly along a path and hold further effects. It looks where it flies.
class FlyingEffect : public Component, public IEffectHolder, public IEffectStarter {
 public:
  bool lockRotate = false;  // it keeps the shooter's rotation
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
  virtual Vector3 pathPos(float t) const = 0;  // both ends are there
  virtual Vector3 hitPos() const { return node().worldPos(); }
  virtual void endParts() {}       // while they can still leave it
  void stand(const Vector3& pos);  // waits there, or begins there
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
