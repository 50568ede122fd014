#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace Kelvo {

class Character;
class IProjectileShooter;

// End of a path that is drawn. When what it follows goes, it stays where that was last.
class ProjectileProxyPos final : public Object, public IRelativePos {
 public:
  explicit ProjectileProxyPos(const Vector3& place) : offset(place) {}
  explicit ProjectileProxyPos(Ref<RelativePos> shared);  // with the simulation
  ProjectileProxyPos(const Character& body, const Vector3& place);
  // A point of the shooter: "center", "bottom", "top", a bone, or without a name his right hand.
  ProjectileProxyPos(const IProjectileShooter& shooter, const Text& firePos, const Vector3& place);

  Vector3 getPosition() const override;
  Vector3 getBasePos() const;
  void addOffset(const Vector3& add) { offset += add; }
  void makeAbsolute();  // stays where it is from now on; the simulation's end does, too

  Vector3 offset;  // in the turn of what it follows

 private:
  Live<Node> base_;
  Ref<RelativePos> shared_;
  bool followsUnit_ = false;
  mutable Vector3 lastPos_;
  mutable Quaternion lastRot_;
};

}  // namespace Kelvo
