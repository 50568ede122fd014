#pragma once
#include <optional>

#include "KelvoBattleLib/battle/skills/SkillRow.h"
#include "KelvoBattleLib/battle/skills/SkillTrigger.h"
#include "KelvoBattleLib/tables/skills/SkillTypes.h"

namespace KelvoBattleLib {

class Projectile;
struct Amount;
struct SkillData;

// Options for the search of units that a skill affects.
struct TargetSearch {
  int timingNum = 0;
  bool includeDisappear = false;   // also finds units in the state Disappear
  std::optional<int> maxTargets;   // if empty, the limit of the row
  std::optional<Vector3> pivot;    // centre of the area; if empty, the position that the row has for the timing
  Ptr<const SkillData> otherData;  // row with another area to use instead
};

// Skill of a unit, idle or running. Each run has an ID and a clock. When it reaches a timing of the row, the skill
// creates and fires projectiles and executes its operations. Projectiles keep the skill in memory, even after its unit
// has left.
class Skill : public Object {
 public:
  Skill(Monster& body, SkillRow row);
  ~Skill() override;

  const SkillRow& row() const { return data_; }
  const SkillData& getData() const { return *data_; }
  int getSkillType() const;
  uint8_t getSkillLevel() const;
  bool isDefault() const;                            // a basic attack, part of the combo
  bool isPassive() const;                            // triggered by an event, not chosen by a player
  bool targetable() const;                           // can affect units other than its target
  Monster* getBody() const { return body_->get(); }  // null after it has left the world
  Monster& body() const { return **body_; }          // throws in that case
  IAttackTrigger* attackTrigger() const { return trigger_ ? trigger_->asAttackTrigger() : nullptr; }

  // --- use

  ENUM(Readiness, Ready, CoolingDown = -1, NoMana = -2);
  Readiness isReady() const;
  bool isCoolingDown() const;  // its own cooldown only, not the delay after each use of a skill
  float mpCost() const;
  void setReqMana(Ref<const Amount> mana) { reqMana_ = std::move(mana); }
  bool canSelect() const { return true; }
  bool canApplyAbnormalState(Monster& self, Monster& target) const;

  void activate(int skillRunId, const SkillTarget& target);
  void activatePassive(int skillRunId, const SkillTarget& target);
  void update(Monster& unit, float deltaTimeOri, float deltaTime);  // frame time, and the same on the unit's own clock
  void deactivate(bool terminated);

  bool isActivated() const { return skillRunId_ != 0; }
  // Returns true if update() would do nothing while the HP of the unit are outside hpRange().
  bool isAtRest() const { return !isActivated() && !(trigger_ && trigger_->needsUpdate); }
  HpRange hpRange() const { return trigger_ ? trigger_->hpRange : HpRange(); }
  int SkillRunId() const { return skillRunId_; }
  bool HasRun(int runId) const { return runId == skillRunId_ || runId == lastSkillRunId_; }
  float ElapsedTime() const { return elapsedTime_; }
  bool IsActionEnded() const;
  void setProjectileCreated(int timingNum);

  void sync(ISynchronizer& s);  // state of the current run

  // --- targeting

  bool isValidTarget(const SkillTarget& target) const;
  bool isValidTarget(const Monster* monster) const;
  SkillTarget findSkillTarget(Monster& self, float maxDist, Vector3 dir) const;
  // Returns a target of type None if "mainTarget" doesn't suit the skill.
  SkillTarget updateSkillTarget(Monster& self, Monster* mainTarget) const;
  bool inValidSituation(Monster& self, const SkillTarget& firstTarget) const;
  bool hasEnemyInRangeNow(Monster& self, const SkillTarget& firstTarget) const;
  Vector3 getRangePivotPos(int timingNum, const Vector3& firstTargetPos) const;
  List<Ref<Monster>> getSkillTargetMobs(Monster& self, const SkillTarget& firstTarget,
                                        const TargetSearch& search) const;
  // Returns a number of at least 0 that is the same for the same n in all battles. So client and server choose the same
  // targets without a message.
  int getRandom(int n) const;

  // --- operations

  void executeOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets,
                        const Vector3& rangePivot);
  // Executes the operation for one target. Returns null if there was nothing to calculate.
  Ref<OperationResult> DoExecuteOperation(const OperationExecution& execution, OperationExecuteFlag flags,
                                          int randomIdx, Monster& target);
  void executeOperationByServer(const OperationId& id, Monster& target, const Ref<OperationResult>& result);
  void onProjectileHit(Monster& self, const SkillTarget& target, Projectile& projectile);
  void onProjectileHit(Monster& self, Monster& target, Projectile& projectile);

 private:
  float updateTimings();  // like the next two, returns when the next timing is due
  float updateRunningProjectile();
  float updateRunningOperation(const SkillOperation* oper, List<bool>& done, float now);
  void activatePassiveOperation(const SkillOperation* oper, List<bool>& done);
  void onOperationTiming(const SkillOperation& oper, int timingIdx);
  List<bool>& getOperTimings(uint8_t operNum);
  bool serverPicksTargets() const;  // true on a client that has to wait for the server's choice of targets
  template <class Hit>
  void executeHit(Monster& self, const SkillTarget& target, Projectile& projectile, Hit hit);

  // update() needs these members of all running skills, and the choice of a skill those of all others. So they share a
  // cache line.
  int skillRunId_ = 0;
  const Ref<MonsterLink> body_;
  const SkillRow data_;
  std::unique_ptr<ITrigger> trigger_;
  float elapsedTime_ = 0;      // scaled by action speed
  float nextTiming_ = 0;       // update() has nothing to do before this time
  Ref<const Amount> reqMana_;  // cost sent by a server; if null, the cost of the row, which other units share

  int lastSkillRunId_ = 0;
  SkillTarget target_;
  // For each timing, true once it has been reached.
  List<bool> projectilesCreated_, projectilesFired_;
  List<bool> oper0Timings_, oper1Timings_, operSelfTimings_;
};

}  // namespace KelvoBattleLib
