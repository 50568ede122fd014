#pragma once
#include "Kelvo/battle/control/HeroBehaviour.h"

namespace Kelvo {

// Base of behaviours that move between fields through their warp points.
class TravelBehaviour : public HeroBehaviour {
 public:
  bool alertAutoMove() const override { return true; }

 protected:
  // Returns the warp point to the next field, or null if there is no way.
  Ptr<const NpcPointData> findWarpPoint(const FieldData& here, const Text& goalFieldId);
  // Requests to enter a field. If that is refused, the behaviour fails.
  void enter(const Text& fieldId);
  void onRefused() { refused_ = true; }
  bool refused() const { return refused_; }
  // Returns false if no request was sent. Overridden by tests.
  virtual bool goToField(const Text& fieldId, Callback<> refused);

 private:
  bool refused_ = false;
};

// Base of behaviours that walk to a target, in this field or another one.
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
    Vector3 pos;  // used if entityId is 0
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
  Text warpingTo_;  // the field requested from the server
  const Callback<> onMoveToField_;
};

// Walks to a position, an NPC or a unit, through other fields if necessary. If `dist` is 0 or less, the default
// distance is used.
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

// Follows a party member. Never completes.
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

// Enters the next field on the way to another one, on foot. With `warp`, warps directly to an NPC in that field, for a
// fee.
class MoveToFieldBehaviour : public TravelBehaviour {
 public:
  MoveToFieldBehaviour(Text fieldId, Text npcId, bool warp);
  // Opens the window of a dungeon, since dungeons can't be entered on foot. Returns false if the field isn't a dungeon.
  static bool OpenDungeonMenu(const Text& fieldId);

  Text alertAutoWarpToField() const override { return goalFieldId_; }
  float GetAutoMoveRemainDist(Monster& hero) override;
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 protected:
  virtual bool warpToField(const Text& fieldId, const Text& npcId, Callback<> refused);  // like goToField()

 private:
  bool doMoveToField(Monster& hero, SkillUseHandler& useHandler);

  const Text goalFieldId_, npcId_;
  const bool warp_;
  Text startFieldId_;
  bool sendWarp_ = false;  // a request was sent to the server
  Ptr<const NpcPointData> warpPoint_;
};

}  // namespace Kelvo
