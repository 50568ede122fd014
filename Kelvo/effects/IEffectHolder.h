#pragma once
#include <algorithm>
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Where an effect is attached to its holder.
struct EffectPlace {
  Live<Node> parent;
  float height = 0;     // above the ground
  bool stayOn = false;  // keeps the effect at this height
  bool isShadowBone = false;
  Vector3 localAddPos;
  Vector3 toWorld(const Vector3& offset) const {
    auto point = offset + localAddPos;
    return parent ? parent->toWorld(point) : point;
  }
};
// For holders without a body.
EffectPlace placeAtPoint(const Text& attachto, Live<Node> parent, const Vector3& localAddPos = {});

// Source of an effect. Spawners refer to it by a Live, so implementations are components or derive from Living.
class IEffectHolder {
 public:
  virtual ~IEffectHolder() = default;
  virtual EffectPlace getSpawnArgs(const Text& attachto) const = 0;
  virtual Vector3 soundPos() const = 0;  // used if the effect has no object
  virtual float radius() const { return 1; }
  virtual int layer() const { return 0; }
  virtual float effectSize() const { return 1; }
  virtual bool cameraShakeOn() const { return false; }
  virtual float GetTimeRate() const { return 1; }
  // Returns a point on the line from start to target, or no value if there is no line.
  virtual std::optional<Vector3> getTrailPos(float rate, const Vector3& startPos, const Vector3& targetPos) const {
    return startPos + (targetPos - startPos) * std::clamp(rate, 0.f, 1.f);
  }
  virtual void onSpawned(Node& /*effect*/) {}
  virtual void playRendererEffect(const Text& /*name*/) {}
  virtual void stopRendererEffect(const Text& /*name*/) {}
  // Object that the effect keeps alive. A holder that has no other owner, such as a point, returns itself.
  virtual Ref<Object> kept() { return nullptr; }
};

// Target of an effect.
class IEffectTarget {
 public:
  virtual ~IEffectTarget() = default;
  virtual bool myChr() const = 0;  // whether it is the player's own character, or a boss
  virtual bool isHidden() const = 0;
  virtual bool cameraShakeOn() const { return false; }
  virtual std::optional<Vector3> getEffectTargetPos(const Text& targetPivot) const = 0;
  virtual Ref<Object> kept() { return nullptr; }  // see IEffectHolder
};

// Character or monster that has caused an effect, by its id.
class IEffectStarter {
 public:
  virtual ~IEffectStarter() = default;
  virtual uint64_t starterId() const = 0;
};

}  // namespace Kelvo
