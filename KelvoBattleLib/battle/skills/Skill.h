#pragma once
#include <optional>

#include "KelvoBattleLib/battle/skills/SkillTrigger.h"
#include "KelvoBattleLib/tables/skills/SkillTypes.h"

namespace KelvoBattleLib {

class Projectile;
struct Amount;
struct SkillData;

// Units that a skill touches.
struct TargetSearch {
  int timingNum = 0;
  bool includeDisappear = false;   // also those that nobody sees
  std::optional<int> maxTargets;   // without it as many as the row allows
  std::optional<Vector3> pivot;    // without it the place that the row has for the timing
  Ptr<const SkillData> otherData;  // with the area of another row
};

// Skill of a unit, at rest or running. A run has an id and a clock of its own: when a timing of the row comes, it
// creates and fires projectiles and executes its operations. Projectiles keep it when its unit has gone.
class Skill : public Object {
 public:
  Skill(Monster& body, Ref<const SkillData> data);
  ~Skill() override;

  const SkillData& getData() const;
  int getSkillType() const;
  uint8_t getSkillLevel() const;
  bool isDefault() const;                            // a basic attack, part of the combo
  bool isPassive() const;                            // started by an event, not by choice
  bool targetable() const;                           // reaches more than its one target
  Monster* getBody() const { return body_->get(); }  // none once it has left
  Monster& body() const { return **body_; }          // throws then
  IAttackTrigger* attackTrigger() const { return trigger_ ? trigger_->asAttackTrigger() : nullptr; }

  // --- use

  ENUM(Readiness, Ready, CoolingDown = -1, NoMana = -2);
  Readiness isReady() const;
  bool isCoolingDown() const;  // by itself, whatever all skills wait after each use
  float mpCost() const;
  void setReqMana(Ref<const Amount> mana) { reqMana_ = std::move(mana); }
  bool canSelect() const { return true; }
  bool canApplyAbnormalState(Monster& self, Monster& target) const;

  void activate(int skillRunId, const SkillTarget& target);
  void activatePassive(int skillRunId, const SkillTarget& target);
  void update(float deltaTimeOri, float deltaTime);  // of the frame, and on the unit's own clock
  void deactivate(bool terminated);

  bool isActivated() const { return skillRunId_ != 0; }
  bool isAtRest() const { return !isActivated() && !trigger_; }  // an update would do nothing
  int SkillRunId() const { return skillRunId_; }
  bool HasRun(int runId) const { return runId == skillRunId_ || runId == lastSkillRunId_; }
  float ElapsedTime() const { return elapsedTime_; }
  bool IsActionEnded() const;
  void setProjectileCreated(int timingNum);

  void sync(ISynchronizer& s);  // the state of its run

  // --- whom it aims at, and whom it touches

  bool isValidTarget(const SkillTarget& target) const;
  bool isValidTarget(const Monster* monster) const;
  SkillTarget findSkillTarget(Monster& self, float maxDist, Vector3 dir) const;
  SkillTarget updateSkillTarget(Monster& self, Monster* mainTarget) const;  // None when it doesn't suit
  bool inValidSituation(Monster& self, const SkillTarget& firstTarget) const;
  bool hasEnemyInRangeNow(Monster& self, const SkillTarget& firstTarget) const;
  Vector3 getRangePivotPos(int timingNum, const Vector3& firstTargetPos) const;
  List<Ref<Monster>> getSkillTargetMobs(Monster& self, const SkillTarget& firstTarget,
                                        const TargetSearch& search) const;
  // Not below 0, and the same for the same number in all battles: who hits whom needs no message.
  int getRandom(int n) const;

  // --- operations

  void executeOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets,
                        const Vector3& rangePivot);
  // For one target. None when nothing was to be calculated.
  Ref<OperationResult> DoExecuteOperation(const OperationExecution& execution, OperationExecuteFlag flags,
                                          int randomIdx, Monster& target);
  void executeOperationByServer(const OperationId& id, Monster& target, const Ref<OperationResult>& result);
  void onProjectileHit(Monster& self, const SkillTarget& target, Projectile& projectile);
  void onProjectileHit(Monster& self, Monster& target, Projectile& projectile);

 private:
  float updateTimings();  // this and the next two: when the next one comes
  float updateRunningProjectile();
  float updateRunningOperation(const SkillOperation* oper, List<bool>& done, float now);
  void activatePassiveOperation(const SkillOperation* oper, List<bool>& done);
  void onOperationTiming(const SkillOperation& oper, int timingIdx);
  List<bool>& getOperTimings(uint8_t operNum);
  bool serverPicksTargets() const;  // and this side only hears whom it hits
  template <class Hit>
  void executeHit(Monster& self, const SkillTarget& target, Projectile& projectile, Hit hit);

  const Ref<MonsterLink> body_;
  const Ref<const SkillData> data_;
  Ref<const Amount> reqMana_;  // as a server told; none: the row's, which other units share
  std::unique_ptr<ITrigger> trigger_;

  int skillRunId_ = 0;
  int lastSkillRunId_ = 0;
  float elapsedTime_ = 0;  // scaled by action speed
  float nextTiming_ = 0;   // nothing is to be done before
  SkillTarget target_;
  // For each timing, whether it has come.
  List<bool> projectilesCreated_, projectilesFired_;
  List<bool> oper0Timings_, oper1Timings_, operSelfTimings_;
};

}  // namespace KelvoBattleLib
