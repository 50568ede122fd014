#pragma once
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/path/WorldGrid.h"

namespace KelvoBattleLib {

struct NpcPointData;

// Base of the actions that keep a unit busy. Each unit has one object per kind of action for its whole life. A started
// action takes effect in the next update.
class ActionState {
 public:
  explicit ActionState(Monster& body) : body_(body) {}
  ActionState(const ActionState&) = delete;
  ActionState& operator=(const ActionState&) = delete;

  bool isActive() const { return updating_ || shouldUpdating_; }
  // Returns true if the action used this frame.
  bool update(float deltaTime) { return isActive() && advance(deltaTime); }
  void sync(ISynchronizer& s);  // two flags, then its own fields if the action is active

 protected:
  ~ActionState() = default;
  void doStart() { shouldUpdating_ = true; }
  void doStop() {
    if (isActive()) end();
  }

  virtual void onEnter() {}
  virtual void onLeave() {}
  virtual bool onUpdate(float /*deltaTime*/) { return false; }  // returns true to continue
  virtual void doSync(ISynchronizer&) {}

  Monster& body_;

 private:
  bool advance(float deltaTime);
  void end();
  bool updating_ = false;
  bool shouldUpdating_ = false;
};

// Walks in one of sixteen directions and slides along obstacles.
class MoveByPadAction final : public ActionState {
 public:
  using ActionState::ActionState;
  void start(int8_t diridx);
  void stop();
  int8_t getMoveDir() const { return diridxMoving_; }
  // Moves over walkable ground. Also used to follow paths.
  static Vector3 move(float moveDist, Vector3 pos, const Vector3& dir, const WorldGrid& world);

 protected:
  void onLeave() override;
  bool onUpdate(float deltaTime) override;
  void doSync(ISynchronizer& s) override;

 private:
  void moveStop();
  int8_t diridxDesired_ = -1;
  int8_t diridxMoving_ = -1;
};

// Follows a path until the target is near enough.
class MoveToTargetAction final : public ActionState {
 public:
  using ActionState::ActionState;
  void start(float dist, const SkillTarget& target, const NavPath* path);
  void stop();
  bool isMoving() const { return isActive() && !path_.isArrived(pathIdx_); }
  const SkillTarget& getTarget() const { return target_; }
  float getMoveToDist() const { return moveToDist_; }
  const NavPath& getPath() const { return path_; }
  int getPathIdx() const { return pathIdx_; }
  float getRemainDist() const;

 protected:
  void onLeave() override;
  bool onUpdate(float deltaTime) override;
  void doSync(ISynchronizer& s) override;

 private:
  void moveStop();
  SkillTarget target_;
  NavPath path_;
  int pathIdx_ = 0;
  float moveToDist_ = 0;
};

// The skill that the unit is using, until its delay has passed.
class SkillAction final : public ActionState {
 public:
  using ActionState::ActionState;
  void start(Skill* skill, const SkillTarget& target, int skillRunId);
  void stop() { doStop(); }
  bool isDefault() const;
  int getNextComboSkill() const;
  const SkillTarget& getTarget() const { return skillTarget_; }

 protected:
  bool onUpdate(float deltaTime) override;
  void doSync(ISynchronizer& s) override;

 private:
  int skillRunId_ = 0;
  int selectedSkill_ = -1;
  SkillTarget skillTarget_;
};

OperateType operateTypeAt(const NpcPointData& point);  // how units use this point, for example by fishing

// Harvesting, fishing, capturing and the like: the unit stands beside an entity for some time.
class OperateAction final : public ActionState {
 public:
  using ActionState::ActionState;
  void start(OperateType type, uint64_t entityId, float duration, int questId, int taskIdx);
  void stop() { doStop(); }
  float GetCompletionRate() const;
  OperateType GetOperationType() const { return operateType_; }

 protected:
  void onLeave() override;
  bool onUpdate(float deltaTime) override;
  void doSync(ISynchronizer& s) override;

 private:
  OperateType operateType_{};
  Text npcId_;
  float duration_ = 0;
  float remainSec_ = 0;
  uint64_t targetEntityId_ = 0;
};

// Forced movement of a unit that is pushed, pulled or teleported.
class WarpAction final : public ActionState {
 public:
  using ActionState::ActionState;
  void start(float duration, const Vector3& target, float speed);
  void stop() { doStop(); }

 protected:
  bool onUpdate(float deltaTime) override;
  void doSync(ISynchronizer& s) override;

 private:
  Vector3 warpTarPos_;
  float warpDuration_ = 0;
  float warpElapsed_ = 0;
  float warpMoveSpeed_ = 0;
};

// Walks back to a position.
class RetreatAction final : public ActionState {
 public:
  using ActionState::ActionState;
  void start(const Vector3& pos);
  void stop();
  bool isMoving() const { return !path_.isArrived(pathIdx_); }

 protected:
  void onLeave() override;
  bool onUpdate(float deltaTime) override;
  void doSync(ISynchronizer& s) override;

 private:
  void moveStop();
  NavPath path_;
  int pathIdx_ = 0;
};

// Revives the unit. A server waits for a delay, a client for the server's message.
class ReviveAction final : public ActionState {
 public:
  using ActionState::ActionState;
  void start(float hpRate, float mpRate, float reviveAfter);
  void stop();

 protected:
  void onLeave() override;
  bool onUpdate(float deltaTime) override;
  void doSync(ISynchronizer& s) override;

 private:
  float remainTime_ = 0;
  float hpRate_ = 0;
  float mpRate_ = 0;
};

}  // namespace KelvoBattleLib
