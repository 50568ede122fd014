#pragma once
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/path/WorldGrid.h"

namespace KelvoBattleLib {

// Base of what a unit is busy with. Each unit has one of every kind for all its life; a start counts from the next
// update.
class ActionState {
 public:
  explicit ActionState(Monster& body) : body_(body) {}
  ActionState(const ActionState&) = delete;
  ActionState& operator=(const ActionState&) = delete;

  bool isActive() const { return updating_ || shouldUpdating_; }
  bool update(float deltaTime) { return isActive() && advance(deltaTime); }  // whether it used this frame
  void sync(ISynchronizer& s);  // two flags, and its own fields while one of them is set

 protected:
  ~ActionState() = default;
  void doStart() { shouldUpdating_ = true; }
  void doStop() {
    if (isActive()) end();
  }

  virtual void onEnter() {}
  virtual void onLeave() {}
  virtual bool onUpdate(float /*deltaTime*/) { return false; }  // whether it goes on
  virtual void doSync(ISynchronizer&) {}

  Monster& body_;

 private:
  bool advance(float deltaTime);
  void end();
  bool updating_ = false;
  bool shouldUpdating_ = false;
};

// Walks in one of sixteen directions, and slides along what is in the way.
class MoveByPadAction final : public ActionState {
 public:
  using ActionState::ActionState;
  void start(int8_t diridx);
  void stop();
  int8_t getMoveDir() const { return diridxMoving_; }
  // One step over walkable ground; paths are walked with it too.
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

// Follows a path until it is near enough to its target.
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

// The skill being cast, until its delay has passed.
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

// Harvests, fishes, captures: stands still for some time beside an entity.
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

// Warp of a unit that is thrown, pulled or teleported to a place.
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

// Walks back to where it came from.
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

// Comes back to life: a server counts the time, a client waits for its word.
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
