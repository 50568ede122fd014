#pragma once
#include "Kelvo/effects/IEffectHolder.h"

namespace Kelvo {

class Character;

// Shooter of projectiles; a component.
class IProjectileShooter {
 public:
  virtual ~IProjectileShooter() = default;
  virtual bool isMyShot() const = 0;  // the player's side's, or a boss's: always seen
  virtual uint64_t myId() const = 0;
  virtual Ref<Character> character() const = 0;
  virtual Live<Node> rightHandBone() const = 0;
  virtual Live<IEffectTarget> effectTarget() = 0;
  virtual Quaternion rotation() const = 0;
  virtual Vector3 direction() const = 0;
};

}  // namespace Kelvo
