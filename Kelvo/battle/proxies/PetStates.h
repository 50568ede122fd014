#pragma once
#include "Kelvo/battle/proxies/PetProxy.h"

namespace Kelvo {

// Follows the owner.
struct IdleState : PetProxy::State {
  bool approaching = false;
  void onEnter(PetProxy& pet) override;
  void onUpdate(PetProxy&, float) override {}
  void onLateUpdate(PetProxy& pet) override;
};

// Follows the simulation to a target.
struct MoveToAttackState : PetProxy::State {
  void onEnter(PetProxy& pet) override;
  void onUpdate(PetProxy& pet, float deltaTime) override;
};

// Stands still until the animation of its skill has ended.
struct AttackState : PetProxy::State {
  Text seq;
  void onEnter(PetProxy& pet) override;
  void onUpdate(PetProxy& pet, float deltaTime) override;
};

}  // namespace Kelvo
