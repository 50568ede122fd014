#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace Kelvo {

class Character;
class IProjectileShooter;

// Start or end of the path of a displayed projectile. It follows a node or unit, and keeps the last position once that
// is removed.
class ProjectileProxyPos final : public Object, public IRelativePos {
 public:
  explicit ProjectileProxyPos(const Vector3& place) : offset(place) {}
  explicit ProjectileProxyPos(Ref<RelativePos> shared);  // shared with the simulation
  ProjectileProxyPos(const Character& body, const Vector3& place);
  // `firePos` is a point of the shooter: "center", "bottom", "top" or a bone. An empty one means the right hand.
  ProjectileProxyPos(const IProjectileShooter& shooter, const Text& firePos, const Vector3& place);

  Vector3 getPosition() const override;
  Vector3 getBasePos() const;
  void addOffset(const Vector3& add) { offset += add; }
  void makeAbsolute();  // keeps the current position from now on, also in the simulation

  Vector3 offset;  // in the local rotation of the followed node

 private:
  Live<Node> base_;
  Ref<RelativePos> shared_;
  bool followsUnit_ = false;
  mutable Vector3 lastPos_;
  mutable Quaternion lastRot_;
};

}  // namespace Kelvo
