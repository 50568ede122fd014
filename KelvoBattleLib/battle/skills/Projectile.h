#pragma once
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace KelvoBattleLib {

class Skill;
struct ProjectileData;
struct SkillProjectileFireData;

// Carries one timing of a skill to its targets. Its SkillManager owns it; a screen may hold it longer than its shooter.
class Projectile : public Object {
 public:
  Projectile(Ptr<const ProjectileData> data, Monster& shooter, Skill& skill, const SkillProjectileFireData& fireData);

  virtual void init(const SkillTarget& target, int skillRunId, int timingNum, float fireAngle);
  void Fire();
  void advance(float deltaTime);
  virtual bool isDone() const { return moveT_ >= 1 || done; }
  virtual void executedByServer();
  virtual bool shouldSendProjectileExecuted() const { return false; }
  bool done = false;

  Monster* getShooter() const { return shooter_->get(); }  // none after it has left
  Skill& skill() const;
  const SkillProjectileFireData& firedata() const { return *fireData_; }
  Ptr<const ProjectileData> data() const { return data_; }
  int skillRunId() const { return skillRunId_; }
  int timingNum() const { return timingNum_; }
  const SkillTarget& target() const { return target_; }
  float fireAngle() const { return fireAngle_; }
  bool fired() const { return fired_; }

  const Vector3& getPos() const { return currentPos_; }
  void setPos(const Vector3& pos) { currentPos_ = pos; }
  float getRot() const { return currentRot_; }
  void setRot(float rot) { currentRot_ = rot; }
  const Vector3& moveDir() const { return moveDir_; }
  float moveT() const { return moveT_; }  // 0 to 1 along the path
  float getDuration() const { return duration_; }
  int64_t elapsedTicks() const { return elapsedTicks_; }
  Text getFirePos() const;  // where the effect is attached
  Vector3 getStartPosition() const;
  Vector3 getTargetPosition() const;
  Vector3 getPathPos(float t) const;

  virtual void sync(ISynchronizer& s);
  Bytes Write();
  bool Read(const Bytes& state);

 protected:
  virtual void doFire() {}
  virtual void doAdvance(float deltaTime) = 0;
  virtual Ref<RelativePos> initStart();
  virtual Ref<RelativePos> initTarget();
  virtual Vector3 initMoveDir();
  bool move(float deltaTime);  // along the path; whether it has arrived
  BattleWorld& world() const;

 private:
  const Ptr<const ProjectileData> data_;
  const Ref<MonsterLink> shooter_;
  const Ref<Skill> skill_;
  const Ptr<const SkillProjectileFireData> fireData_;  // of the skill's row

  int skillRunId_ = 0;
  int timingNum_ = 0;
  SkillTarget target_;
  float fireAngle_ = 0;
  bool fired_ = false;

  Ref<RelativePos> startPos_;
  Ref<RelativePos> targetPos_;
  Vector3 moveDir_;
  Vector3 currentPos_;
  float currentRot_ = 0;
  float currentSpd_ = 0;
  float moveT_ = 0;
  float duration_ = 0;
  int64_t elapsedTicks_ = 0;
};

}  // namespace KelvoBattleLib
