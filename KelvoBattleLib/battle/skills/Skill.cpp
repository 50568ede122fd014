/*
 * Runs one skill of a unit. activate() and activatePassive() store target and run ID and prepare
 * the flags of the timings; update() then advances the clock and handles each timing once when it
 * is reached. A run ID of 0 means idle, and a changed ID tells the loops that an operation has
 * ended or replaced the run they were working on. nextTiming_ caches when the timings have to be
 * looked at again, so earlier frames need only a comparison.
 */
#include "KelvoBattleLib/battle/skills/Skill.h"

#include <algorithm>
#include <limits>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/EntityProxy.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

static constexpr float never = std::numeric_limits<float>::infinity();

// Relies on data_ being declared before copy_: members are initialised in that order, and the
// pointer must be taken before the move.
SkillRow::SkillRow(Ref<const SkillData> copy) : data_(copy.get()), copy_(std::move(copy)) {}

// The trigger gets this skill while it is still under construction. body_ and data_ are set by
// then, but members declared after trigger_, such as the clock, are not.
Skill::Skill(Monster& body, SkillRow row)
    : body_(body.getLink()), data_(std::move(row)), trigger_(TriggerFactory::createTriger(body, *this)) {}
Skill::~Skill() = default;

int Skill::getSkillType() const { return data_->skillType; }
uint8_t Skill::getSkillLevel() const { return data_->getSkillLevel(); }
bool Skill::isDefault() const { return data_->isDefault; }
bool Skill::isPassive() const { return data_->isPassive(); }
bool Skill::targetable() const { return data_->IsTargetable(); }

// --- readiness and cost

float Skill::mpCost() const {
  auto& unit = body();
  float cost = (reqMana_ ? *reqMana_ : *data_->mana).calc(unit.getMaxMp());
  // The ability is a share of the cost: 0.25 turns 40 into 30. Zero or less changes nothing.
  float reduced = unit.abilities().getAbility(MonsterAbilityType::ReduceMPCost);
  return reduced > 0 ? cost - cost * reduced : cost;
}

bool Skill::isCoolingDown() const { return body().hasCooltime(getSkillType()); }

// A server learns of a player's time and mana a little late, so it requires less. Reactions aren't chosen by a player
// and have to wait for their whole cooldown.
Skill::Readiness Skill::isReady() const {
  // For a cost of 50, a server is content with 40 MP, while a client asks for the full 50.
  constexpr float serverShare = 0.8f;
  auto& unit = body();
  if (isPassive() ? isCoolingDown() : unit.getCooldown(getSkillType()).mustWait) return Readiness::CoolingDown;
  float cost = mpCost();
  if (cost <= 0) return Readiness::Ready;
  return unit.getCurMp() < (unit.world().isServer() ? cost * serverShare : cost) ? Readiness::NoMana : Readiness::Ready;
}

bool Skill::canApplyAbnormalState(Monster&, Monster& target) const {
  // Only the first operation counts. If it is missing or has no state to apply, the answer is
  // false.
  auto& oper = data_->oper0;
  return oper && oper->abnormalStateOp && target.states.canAddState(oper->abnormalStateOp->abnormalStateType2);
}

// --- runs

static void reset(List<bool>& flags, const List<float>& timings) {
  flags.clear();  // keeps its memory
  flags.resize(timings.size());
}

void Skill::activate(int skillRunId, const SkillTarget& target) {
  target_ = target;
  skillRunId_ = skillRunId;
  // Zero makes the next update() go through the timings and work out the real value.
  nextTiming_ = 0;
  elapsedTime_ = 0;
  if (data_->projectile)
    for (auto* flags : {&projectilesCreated_, &projectilesFired_}) reset(*flags, data_->projectile->timings);
  for (uint8_t num = 0; num < 3; ++num)
    if (auto& oper = data_->getOper(num)) reset(getOperTimings(num), oper->timings);
  body().proxy().onMonsterSkillActivated(body(), *this, target);
}

// A skill with a cooldown ends at once, which drops all timings that are still to come.
void Skill::activatePassive(int skillRunId, const SkillTarget& target) {
  target_ = target;
  skillRunId_ = skillRunId;
  nextTiming_ = 0;
  elapsedTime_ = 0;
  for (uint8_t num = 0; num < 3; ++num) activatePassiveOperation(data_->getOper(num).get(), getOperTimings(num));
  // Cleared directly instead of through deactivate(), which would also remove the states of the
  // skill and raise the event.
  if (data_->cooltime > 0) skillRunId_ = 0;
}

void Skill::activatePassiveOperation(const SkillOperation* oper, List<bool>& done) {
  if (!oper) return;
  // updateRunningOperation() loops over the timings and would never execute an operation that has
  // none, so it is done here, as timing 0.
  if (oper->timings.isEmpty())
    onOperationTiming(*oper, 0);
  else
    reset(done, oper->timings);
}

void Skill::update(Monster& unit, float deltaTimeOri, float deltaTime) {
  // Comes before the check for a run, so that it also works while the skill is idle. It gets the
  // plain frame time and pauses during the cooldown.
  if (trigger_ && !unit.hasCooltime(getSkillType())) trigger_->update(unit, deltaTimeOri);
  if (!isActivated()) return;
  // With an action speed of 1.5, a timing at 0.6 is reached after 0.4 on the unit's clock.
  elapsedTime_ += unit.getActionSpeed() * deltaTime;
  if (elapsedTime_ >= nextTiming_) nextTiming_ = updateTimings();
  // Infinity means that no timing is left. The run is checked again because an operation may just
  // have ended it. Passive runs go on until something else deactivates them.
  if (nextTiming_ == never && isActivated() && !isPassive() && IsActionEnded()) deactivate(false);
}

bool Skill::IsActionEnded() const { return elapsedTime_ >= data_->postActionDelay; }

// An operation may end this run or start another one. The remaining timings then wait for the next frame.
float Skill::updateTimings() {
  int run = skillRunId_;
  float now = elapsedTime_;
  float next = updateRunningProjectile();
  for (uint8_t num = 0; num < 3; ++num)
    if (run == skillRunId_)
      next = std::min(next, updateRunningOperation(data_->getOper(num).get(), getOperTimings(num), now));
  // update() stores this value after a new run may have set nextTiming_ itself. A time of the old
  // run would delay the new one, whereas 0 makes the next frame look again.
  return run == skillRunId_ ? next : 0;
}

float Skill::updateRunningProjectile() {
  if (!data_->projectile) return never;
  auto& fire = *data_->projectile;
  auto& unit = body();
  float next = never;
  int run = skillRunId_;
  // These lists are empty for reactions, which therefore fire nothing.
  for (int t = 0; t < projectilesCreated_.size() && t < fire.timings.size() && run == skillRunId_; ++t) {
    // With createAtStart, a projectile timed at 0.5 is created at 0 and waits until 0.5; otherwise
    // both steps happen in the same pass.
    float fireTime = fire.timings[t], createTime = fire.createAtStart ? 0 : fireTime;
    // A client leaves synchronized projectiles to the server. Their flag has to come from
    // setProjectileCreated() or sync().
    bool byServer = fire.needSync() && !unit.world().isServer();
    if (createTime <= elapsedTime_ && !projectilesCreated_.get(t) && !byServer) {
      setProjectileCreated(t);  // set before creating it, or a projectile that fails would be tried again in each frame
      unit.events().onProjectilesCreated.raise(*this, t,
                                               unit.skillMgr.createProjectile(*this, fire, target_, skillRunId_, t));
    }
    if (projectilesFired_.get(t)) continue;
    if (fireTime > elapsedTime_ || !projectilesCreated_.get(t)) {
      // This time may have passed already, as the projectile of the server can arrive at any time.
      next = std::min(next, fireTime);
      // If the clock is at 0.6 and a projectile due at 0.4 is still missing, next is 0.4. So
      // update() looks again in each frame, and the run can't end by itself meanwhile.
      continue;
    }
    projectilesFired_.set(t, true);
    unit.skillMgr.fireProjectile(skillRunId_, t);
  }
  return next;
}

void Skill::setProjectileCreated(int timingNum) {
  // Ignores a timing that the list doesn't have, as with the empty list of a reaction.
  if (projectilesCreated_.has(timingNum)) projectilesCreated_.set(timingNum, true);
}

float Skill::updateRunningOperation(const SkillOperation* oper, List<bool>& done, float now) {
  if (!oper) return never;
  float next = never;
  int run = skillRunId_;
  for (int t = 0; t < oper->timings.size() && t < done.size() && run == skillRunId_; ++t) {
    if (done[t]) continue;
    if (now < oper->timings[t]) {
      next = std::min(next, oper->timings[t]);
      continue;
    }
    // Set before executing: the operation may start this skill again, which resets the list, and a
    // later set() would mark a timing of the new run as done.
    done.set(t, true);
    onOperationTiming(*oper, t);
  }
  return next;
}

void Skill::deactivate(bool terminated) {
  if (!isActivated()) return;
  auto& unit = body();
  // Projectiles created ahead of time may still be waiting to be fired. They are removed while
  // skillRunId_ still holds the ID that identifies them.
  if (data_->projectile && data_->projectile->createAtStart && projectilesFired_.contains(false))
    unit.skillMgr.destroyProjectilesUnfired(*this, skillRunId_);
  if (isPassive()) unit.states.removeStates(data_->raceType, getSkillType());
  // Raised before the ID is cleared, so handlers still see the skill as active. Afterwards
  // HasRun() keeps accepting the ended run through lastSkillRunId_.
  unit.events().onSkillDeactivated.raise(unit, *this, skillRunId_, terminated);
  lastSkillRunId_ = std::exchange(skillRunId_, 0);
  elapsedTime_ = 0;
}

List<bool>& Skill::getOperTimings(uint8_t operNum) {
  return operNum == 0 ? oper0Timings_ : operNum == 1 ? oper1Timings_ : operSelfTimings_;
}

void Skill::sync(ISynchronizer& s) {
  if (trigger_) trigger_->sync(s);
  s("skillRunId", skillRunId_);
  // The ID has been exchanged by now, so writer and reader stop at the same place for an idle
  // skill.
  if (skillRunId_ == 0) return;
  // Not transferred; the next update() derives it from the flags and the clock.
  nextTiming_ = 0;
  s.all("elapsedTime, target, proj_createds, proj_timings, oper0_timings, oper1_timings, operSelf_timings",
        elapsedTime_, target_, projectilesCreated_, projectilesFired_, oper0Timings_, oper1Timings_, operSelfTimings_);
}

}  // namespace KelvoBattleLib
