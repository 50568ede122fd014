#pragma once
#include "Kelvo/effects/IEffectHolder.h"

namespace Kelvo {

class Character;

// Implemented by components that shoot projectiles.
class IProjectileShooter {
 public:
  virtual ~IProjectileShooter() = default;
  virtual bool isMyShot() const = 0;  // true for the player's side and for bosses, whose shots are always visible
  virtual uint64_t myId() const = 0;
  virtual Ref<Character> character() const = 0;
  virtual Live<Node> rightHandBone() const = 0;
  virtual Live<IEffectTarget> effectTarget() = 0;
  virtual Quaternion rotation() const = 0;
  virtual Vector3 direction() const = 0;
};

}  // namespace Kelvo
