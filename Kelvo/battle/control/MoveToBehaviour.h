#pragma once
#include "Kelvo/battle/control/HeroBehaviour.h"

namespace Kelvo {

// Base of behaviours that lead through the warp points of fields.
class TravelBehaviour : public HeroBehaviour {
 public:
  bool alertAutoMove() const override { return true; }

 protected:
  Ptr<const NpcPointData> findWarpPoint(const FieldData& here, const Text& goalFieldId);  // to the next field
  // Asks the server once. Who can't get in has failed.
  void enter(const Text& fieldId);
  void onRefused() { refused_ = true; }
  bool refused() const { return refused_; }
  // False when nothing was sent; tests answer it.
  virtual bool goToField(const Text& fieldId, Callback<> refused);

 private:
  bool refused_ = false;
};

// Base of behaviours that walk up to something, in whatever field that is.
class ApproachBehaviour : public TravelBehaviour {
 public:
  bool autoAttack() const override { return searchEnemy_; }
  Text alertAutoWarpToField() const override;
  float GetAutoMoveRemainDist(Monster& hero) override;
  bool checkIdle(Monster& hero) override;
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 protected:
  struct Goal {
    uint64_t entityId = 0;
    Vector3 pos;  // without an entity
    float dist = 0;
    bool searchEnemy = false;
  };
  ApproachBehaviour(const Goal& goal, Callback<> onMoveToField, Callback<bool> onReachToNpc);

  virtual Text fieldOfGoal(const Text& here) const = 0;
  virtual std::optional<Vector3> posOfGoal(Monster& hero) const;
  virtual Status arrived() const { return Status::Completed; }
  uint64_t entityId() const { return entityId_; }

 private:
  bool doMoveToField(Monster& hero, SkillUseHandler& useHandler, const Text& goalFieldId);

  const uint64_t entityId_;
  const Vector3 pos_;
  const float distToTarget_;
  const bool searchEnemy_;
  Text warpingTo_;  // the field that the server was asked for
  const Callback<> onMoveToField_;
};

// Walks to a place, an NPC or a unit, across fields if need be. A distance of 0 or less is the usual one.
class MoveToBehaviour : public ApproachBehaviour {
 public:
  MoveToBehaviour(Text fieldId, uint64_t entityId, float dist, Callback<> onMoveToField, Callback<bool> onReachToNpc);
  MoveToBehaviour(Text fieldId, const Vector3& pos, float dist, bool searchEnemy, Callback<> onMoveToField,
                  Callback<bool> onReachToNpc);

 protected:
  Text fieldOfGoal(const Text&) const override { return fieldId_; }

 private:
  const Text fieldId_;
};

// Stays with a member of the party; it never completes.
class FollowBehaviour : public ApproachBehaviour {
 public:
  FollowBehaviour(uint64_t entityId, float dist, Callback<> onMoveToField, Callback<bool> onReachToNpc);
  FollowBehaviour(const Vector3& pos, float dist, bool searchEnemy, Callback<> onMoveToField,
                  Callback<bool> onReachToNpc);
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 protected:
  Text fieldOfGoal(const Text& here) const override;
  std::optional<Vector3> posOfGoal(Monster& hero) const override;
  Status arrived() const override { return Status::Processing; }
};

// Crosses one border on the way to another field: on foot, or by a paid warp, which leads to an NPC there.
class MoveToFieldBehaviour : public TravelBehaviour {
 public:
  MoveToFieldBehaviour(Text fieldId, Text npcId, bool warp);
  // One doesn't walk into a dungeon: its window opens instead. False for what is none.
  static bool OpenDungeonMenu(const Text& fieldId);

  Text alertAutoWarpToField() const override { return goalFieldId_; }
  float GetAutoMoveRemainDist(Monster& hero) override;
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 protected:
  virtual bool warpToField(const Text& fieldId, const Text& npcId, Callback<> refused);  // as goToField

 private:
  bool doMoveToField(Monster& hero, SkillUseHandler& useHandler);

  const Text goalFieldId_, npcId_;
  const bool warp_;
  Text startFieldId_;
  bool sendWarp_ = false;  // the server was asked
  Ptr<const NpcPointData> warpPoint_;
};

}  // namespace Kelvo
