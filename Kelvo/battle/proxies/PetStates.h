#pragma once
#include "Kelvo/battle/proxies/PetProxy.h"

namespace Kelvo {

// Trots behind its owner.
struct IdleState : PetProxy::State {
  bool approaching = false;
  void onEnter(PetProxy& pet) override;
  void onUpdate(PetProxy&, float) override {}
  void onLateUpdate(PetProxy& pet) override;
};

// Runs where the simulation has it run.
struct MoveToAttackState : PetProxy::State {
  void onEnter(PetProxy& pet) override;
  void onUpdate(PetProxy& pet, float deltaTime) override;
};

// Stands until its skill has been played.
struct AttackState : PetProxy::State {
  Text seq;
  void onEnter(PetProxy& pet) override;
  void onUpdate(PetProxy& pet, float deltaTime) override;
};

}  // namespace Kelvo
