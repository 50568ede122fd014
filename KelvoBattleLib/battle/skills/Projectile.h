#pragma once
#include <optional>

#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

class Skill;
struct MovePath;
struct ProjectileData;
struct SkillProjectileFireData;

// Carries one timing of a skill to its targets. Owned by the SkillManager of the shooter, though the screen may keep it
// in memory for longer. ProjectileTable::create() makes the right subclass for a row.
class Projectile : public Object {
 public:
  Projectile(const ProjectileData& data, Monster& shooter, Skill& skill, const SkillProjectileFireData& fireData);

  virtual void init(const SkillTarget& target, int skillRunId, int timingNum, float fireAngle);
  void Fire();
  void advance(float deltaTime);
  virtual bool isDone() const { return flight.t >= 1 || done; }
  virtual void executedByServer() {}
  virtual bool shouldSendProjectileExecuted() const { return false; }
  bool done = false;

  Monster* getShooter() const { return shooter_->get(); }  // null after it has left the world
  Monster& shooter() const { return **shooter_; }          // throws in that case
  Skill& skill() const;
  const SkillProjectileFireData& firedata() const { return fireData_; }
  const ProjectileData& data() const { return data_; }
  const MovePath& getMovePath() const;
  int skillRunId() const { return skillRunId_; }
  int timingNum() const { return timingNum_; }
  bool fired() const { return fired_; }
  int64_t elapsedTicks() const { return elapsedTicks_; }  // since it was fired

  const SkillTarget& target() const { return flight.target; }
  float fireAngle() const { return flight.angle; }
  const Vector3& getPos() const { return flight.pos; }
  void setPos(const Vector3& pos) { flight.pos = pos; }
  float getRot() const { return flight.rot; }
  void setRot(float rot) { flight.rot = rot; }
  const Vector3& moveDir() const { return flight.dir; }
  float moveT() const { return flight.t; }
  float getDuration() const { return flight.duration; }

  Text getFirePos() const;  // attachment point of the effect
  std::optional<Vec3> getFireOffset() const;
  std::optional<Vec3> getAttachRot() const;
  Vector3 getStartPosition() const;
  Vector3 getTargetPosition() const;
  Vector3 getPathPos(float t) const { return getPathPos(*flight.start, *flight.end, t); }
  // Returns the position on the same kind of path between other ends.
  Vector3 getPathPos(const IRelativePos& start, const IRelativePos& end, float t) const;
  const Ref<RelativePos>& startPos() const { return flight.start; }
  const Ref<RelativePos>& targetPos() const { return flight.end; }  // null before it is fired

  virtual void sync(ISynchronizer& s);
  Bytes Write();
  bool Read(const Bytes& state);

 protected:
  // Data of the flight. Subclasses adapt it.
  struct Flight {
    SkillTarget target;
    float angle = 0;              // degrees by which some paths are tilted
    Ref<RelativePos> start, end;  // of the path
    Vector3 dir;
    Vector3 pos;
    float rot = 0;
    float speed = 0;
    float t = 0;         // progress along the path, 0 to 1
    float duration = 0;  // seconds for the whole path
  };
  Flight flight;

  virtual void doFire() {}
  virtual void doAdvance(float deltaTime) = 0;
  virtual Ref<RelativePos> initStart();
  virtual Ref<RelativePos> initTarget();
  virtual Vector3 initMoveDir();
  bool move(float deltaTime);  // moves along the path; returns true on arrival
  BattleWorld& world() const { return **world_; }

  // Returns true if "check" is between a and b in the direction "dir", and at most "width" away from the line through
  // a. Ignores heights.
  static bool between(const Vector3& a, const Vector3& b, const Vector3& check, const Vector3& dir, float width);
  // Returns true if the target is seen from "pos" at an angle between a and b, measured from "shootdir".
  static bool betweenAngle(float a, float b, const Vector3& shootdir, const Vector3& pos, const Vector3& target);

 private:
  const Ref<Skill> skill_;  // keeps the two rows alive
  const ProjectileData& data_;
  const SkillProjectileFireData& fireData_;
  const Ref<MonsterLink> shooter_;
  const Ref<Link<BattleWorld>> world_;

  int skillRunId_ = 0;
  int timingNum_ = 0;
  bool fired_ = false;
  int64_t elapsedTicks_ = 0;
};

}  // namespace KelvoBattleLib
