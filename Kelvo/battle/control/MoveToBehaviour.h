#pragma once
#include "Kelvo/battle/control/HeroBehaviour.h"

namespace Kelvo {

// Walks to a place, an NPC or a unit, across fields if need be. A distance of 0 or less is the usual one.
class MoveToBehaviour : public HeroBehaviour {
 public:
  MoveToBehaviour(Text fieldId, uint64_t entityId, float dist, Callback<> onMoveToField, Callback<bool> onReachToNpc);
  MoveToBehaviour(Text fieldId, const Vector3& pos, float dist, bool searchEnemy, Callback<> onMoveToField,
                  Callback<bool> onReachToNpc);
  bool alertAutoMove() const override { return true; }
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
};

// Travels to another field: on foot, or by a paid warp, which leads to an NPC there.
class MoveToFieldBehaviour : public HeroBehaviour {
 public:
  MoveToFieldBehaviour(Text fieldId, Text npcId, bool warp);
  static void OpenDungeonMenu(const Text& fieldId);
  bool alertAutoMove() const override { return true; }
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
};

// Stays with a member of the party; it never completes.
class FollowBehaviour : public HeroBehaviour {
 public:
  FollowBehaviour(uint64_t entityId, float dist, Callback<> onMoveToField, Callback<bool> onReachToNpc);
  bool alertAutoMove() const override { return true; }
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;
};

}  // namespace Kelvo
