#pragma once
#include "KelvoBattleLib/battle/skills/SkillTrigger.h"

namespace KelvoBattleLib {

class BattleWorld;
class Projectile;
class SkillManager;
struct Amount;
struct SkillData;
struct SkillProjectileFireData;

// One skill of one unit, at rest or running. A run has an id and a clock of its own: when a timing of the row comes, it
// creates and fires projectiles and executes its operations.
class Skill : public Object {
 public:
  Skill(Monster& body, Ref<const SkillData> data);
  ~Skill() override;

  const SkillData& getData() const;
  int getSkillType() const;
  uint8_t getSkillLevel() const;
  bool isDefault() const;   // a basic attack, part of the combo
  bool isPassive() const;   // started by an event, not by choice
  bool targetable() const;  // reaches more than its one target
  Monster& body() const { return body_; }

  // --- use

  ENUM(Readiness, Ready, CoolingDown = -1, NoMana = -2);
  Readiness isReady() const;
  float mpCost() const;
  void setReqMana(Ref<Amount> mana) { reqMana_ = std::move(mana); }
  bool canApplyAbnormalState(Monster& self, Monster& target) const;

  void activate(int skillRunId, const SkillTarget& target);
  void activatePassive(int skillRunId, const SkillTarget& target);
  void update(float deltaTimeOri, float deltaTime);  // of the frame, and on the unit's own clock
  void deactivate(bool terminated);

  bool isActivated() const { return skillRunId_ != 0; }
  int SkillRunId() const { return skillRunId_; }
  bool HasRun(int runId) const { return runId == skillRunId_ || runId == lastSkillRunId_; }
  float ElapsedTime() const { return elapsedTime_; }
  bool IsActionEnded() const;
  void setProjectileCreated(int timingNum);

  void sync(ISynchronizer& s);

  // --- whom it aims at, and whom it touches

  bool isValidTarget(const SkillTarget& target) const;
  bool isValidTarget(const Monster* monster) const;
  SkillTarget findSkillTarget(Monster& self, float maxDist, Vector3 dir) const;
  SkillTarget updateSkillTarget(Monster& self, Monster* mainTarget) const;  // None when it doesn't suit
  bool inValidSituation(Monster& self, const SkillTarget& firstTarget) const;
  bool hasEnemyInRangeNow(Monster& self, const SkillTarget& firstTarget) const;
  Vector3 getRangePivotPos(int timingNum, const Vector3& firstTargetPos) const;
  void getSkillTargetMobs(Monster& self, const SkillTarget& firstTarget, bool includeDisappear, int timingNum,
                          List<Ref<Monster>>& result) const;
  void getSkillTargetMobs(Monster& self, const SkillTarget& firstTarget, const Vector3& pivot, bool includeDisappear,
                          List<Ref<Monster>>& result) const;

  // --- operations

  void executeOperation(int skillRunId, Monster* invoker, Monster& self, const SkillOperation& oper, int timingIdx,
                        const SkillTarget& firstTarget, const List<Ref<Monster>>& targets, const Vector3& rangePivot);
  void executeOperationByServer(uint8_t operNum, int timingIdx, int skillRunId, Monster& target,
                                const Ref<OperationResult>& result);
  void onProjectileHit(Monster& self, const SkillTarget& target, Projectile& projectile);
  void onProjectileHit(Monster& self, Monster& target, Projectile& projectile);

 private:
  Monster& body_;
  const Ref<const SkillData> data_;
  Ref<Amount> reqMana_;  // as a server told; none: the row's, which other units share
  std::unique_ptr<ITrigger> trigger_;

  int skillRunId_ = 0;
  int lastSkillRunId_ = 0;
  float elapsedTime_ = 0;  // scaled by action speed
  SkillTarget target_;
  // For each timing, whether it has come.
  List<bool> projectilesCreated_, projectilesFired_;
  List<bool> oper0Timings_, oper1Timings_, operSelfTimings_;
};

// Run ids hold the second in which they were made, and who made them: a server's are negative.
class SkillRunIdAllocator {
 public:
  explicit SkillRunIdAllocator(bool server) : server_(server) {}
  int Alloc();

 private:
  bool server_;
  int seq_ = 0;
};

}  // namespace KelvoBattleLib
