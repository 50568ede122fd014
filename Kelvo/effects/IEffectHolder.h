#pragma once
#include <algorithm>
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Point of attachment of an effect, as its holder understands it.
struct EffectPlace {
  Live<Node> parent;
  float height = 0;     // above the ground
  bool stayOn = false;  // keeps that height
  bool isShadowBone = false;
  Vector3 localAddPos;
  Vector3 toWorld(const Vector3& offset) const {
    auto point = offset + localAddPos;
    return parent ? parent->toWorld(point) : point;
  }
};
// That of a holder without a body.
EffectPlace placeAtPoint(const Text& attachto, Live<Node> parent, const Vector3& localAddPos = {});

// Whom an effect comes from. Its spawner names it as Live, so it is a component, or derives from Living.
class IEffectHolder {
 public:
  virtual ~IEffectHolder() = default;
  virtual EffectPlace getSpawnArgs(const Text& attachto) const = 0;
  virtual Vector3 soundPos() const = 0;  // for an effect without an object
  virtual float radius() const { return 1; }
  virtual int layer() const { return 0; }
  virtual float effectSize() const { return 1; }
  virtual bool cameraShakeOn() const { return false; }
  virtual float GetTimeRate() const { return 1; }
  // A point of the line between the two; none for no line.
  virtual std::optional<Vector3> getTrailPos(float rate, const Vector3& startPos, const Vector3& targetPos) const {
    return startPos + (targetPos - startPos) * std::clamp(rate, 0.f, 1.f);
  }
  virtual void onSpawned(Node& /*effect*/) {}
  virtual void playRendererEffect(const Text& /*name*/) {}
  virtual void stopRendererEffect(const Text& /*name*/) {}
  // Held for as long as the effect lives: a mere point gives itself, since nobody else has it.
  virtual Ref<Object> kept() { return nullptr; }
};

// Whom or what an effect is aimed at.
class IEffectTarget {
 public:
  virtual ~IEffectTarget() = default;
  virtual bool myChr() const = 0;  // the player's own character, or a boss
  virtual bool isHidden() const = 0;
  virtual bool cameraShakeOn() const { return false; }
  virtual std::optional<Vector3> getEffectTargetPos(const Text& targetPivot) const = 0;
  virtual Ref<Object> kept() { return nullptr; }  // as for a holder
};

// Whose deed it is: a character's id, or a monster's.
class IEffectStarter {
 public:
  virtual ~IEffectStarter() = default;
  virtual uint64_t starterId() const = 0;
};

}  // namespace Kelvo
