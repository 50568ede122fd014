/*
 * Detects the conditions that start reaction skills. The factory builds at most one trigger for a
 * skill, chosen by its trigger type, and the thresholds come from triggerSubInfo with a fallback
 * for missing entries. HP triggers are polled through update, damage triggers listen to the damage
 * event of the unit, and attack triggers are told about operations of the unit's skills. Most of
 * them do not run the skill but raise onPassiveTriggered and leave the rest to its listeners.
 * OtherSkillTrigger raises nothing and changes the result of another skill instead.
 */
#include "KelvoBattleLib/battle/skills/SkillTrigger.h"

#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {

namespace {

class Trigger : public ITrigger {
 public:
  explicit Trigger(Skill& skill) : skill_(skill) {}
  void sync(ISynchronizer&) override {}

 protected:
  float info(int i, float otherwise) const { return skill_.getData().triggerSubInfo.get(i, otherwise); }
  bool isReady() const { return skill_.isReady() == Skill::Readiness::Ready; }
  // A state of false reports that a lasting reaction should end. The target serves both as skill
  // target and as the unit that caused the reaction, and may be null.
  void fire(Monster& unit, Monster* target, bool state = true) const {
    unit.events().onPassiveTriggered.raise(unit, skill_, SkillTarget(target), target, state);
  }

  Skill& skill_;
};

// Reacts to damage to the unit.
class DamageTrigger : public Trigger {
 public:
  DamageTrigger(Monster& unit, Skill& skill) : Trigger(skill), unit_(unit) {
    // The callback captures this, so the subscription is a member and lives no longer than the
    // trigger. Damage that arrives while the skill is not ready is dropped here, so derived
    // triggers neither count nor remember it.
    subscription_ = unit.skillMgr.onDamage.listen([this](Monster* attacker, const DamageInfo& damage) {
      if (isReady()) onDamage(attacker, damage);
    });
  }

 protected:
  virtual void onDamage(Monster* attacker, const DamageInfo& damage) = 0;
  Monster& unit_;

 private:
  Subscription subscription_;
};

class HpTrigger : public Trigger {
 public:
  // Without entries the range is 0 to 1. As the ends do not belong to it, a unit with full HP does
  // not trigger even then.
  explicit HpTrigger(Skill& skill) : Trigger(skill) { hpRange = {info(0, 0), info(1, 1)}; }
  void update(Monster& unit, float) override {
    // Asks only for the cooldown, not for isReady, so mana plays no part here. While the HP stay
    // inside the range, the reaction starts again after each cooldown.
    if (isInside(unit) && !skill_.isCoolingDown()) fire(unit, &unit);
  }

 protected:
  bool isInside(const Monster& unit) const { return hpRange.contains(unit.getCurHpRatio()); }
};

class HpTriggerOnOff : public HpTrigger {
 public:
  using HpTrigger::HpTrigger;
  void update(Monster& unit, float) override {
    // Fires only when the range and the state of the skill disagree. With a range of 0.2 to 0.5,
    // falling to 0.45 raises true, and healing to 0.55 while the skill is active raises false.
    if (bool inside = isInside(unit); inside != skill_.isActivated()) fire(unit, &unit, inside);
  }
};

// Adds up the damage within a sliding span of time. Hits are only recorded when they arrive, and
// update decides, so the reaction comes with the next frame.
class DropHpRapidlyTrigger : public DamageTrigger {
 public:
  // hpRange stays empty for this trigger, so without this flag update would not be called while
  // the skill is idle.
  DropHpRapidlyTrigger(Monster& unit, Skill& skill) : DamageTrigger(unit, skill) { needsUpdate = true; }
  void onDamage(Monster*, const DamageInfo& damage) override {
    history_.push_back({GameTime::getGameTick(), toInt(damage.realDmg)});
  }
  void update(Monster& unit, float) override {
    if (!isReady()) return;
    int64_t first = GameTime::getGameTick() - GameTime::secToTicks(info(0, 1));
    std::erase_if(history_, [&](auto& entry) { return entry.tick < first; });
    int64_t sum = 0;
    for (auto& entry : history_) sum += entry.dmg;
    // With entries of 1 and 0.3, hits of 10%, 5% and 20% of the maximum HP within one second make
    // 35% and fire. Reaching the share exactly is enough.
    if (info(1, 0.3f) > float(sum) / unit.getMaxHp()) return;
    // Forgets the counted hits, so that the same damage cannot trigger twice.
    history_.clear();
    fire(unit, &unit);
  }

 private:
  struct DmgHistory {
    int64_t tick;
    int dmg;
  };
  std::vector<DmgHistory> history_;
};

class EveryDamageTrigger : public DamageTrigger {
 public:
  using DamageTrigger::DamageTrigger;
  void onDamage(Monster* attacker, const DamageInfo& damage) override {
    // Damage over time leaves before the counter grows. With an entry of 2, the first direct hit
    // is only counted and the second fires.
    if (damage.isDot || ++count_ < toInt(info(0, 1))) return;
    // Reset before firing, so that damage caused by a listener starts a new count.
    count_ = 0;
    fire(unit_, attacker);
  }
  // The count is part of the state of the unit. A copy that lost it would fire at a different hit
  // than the original.
  void sync(ISynchronizer& s) override { s("count", count_); }

 private:
  int count_ = 0;
};

class StrongDamageTrigger : public DamageTrigger {
 public:
  using DamageTrigger::DamageTrigger;
  void onDamage(Monster* attacker, const DamageInfo& damage) override {
    // The reaction is aimed at the attacker, so damage without one is ignored. The fallback of 1
    // asks for a single hit worth the whole maximum HP.
    if (attacker && damage.dmg >= unit_.getMaxHp() * info(0, 1)) fire(unit_, attacker);
  }
};

// Observes the operations of all skills of the unit.
class AttackTrigger : public Trigger, public IAttackTrigger {
 public:
  using Trigger::Trigger;
  IAttackTrigger* asAttackTrigger() override { return this; }
  void onPreExecuteOperation(const OperationExecution&) override {}
  void onExecuteOperation(const OperationExecution&, const List<Ref<Monster>>&) override {}
  void onDoExecuteOperation(const OperationExecution&, OperationExecuteFlag, int, Monster&, OperationResult&) override {
  }
  void onPostExecuteOperation(const OperationExecution&) override {}
};

class MultiHitTrigger : public AttackTrigger {
 public:
  using AttackTrigger::AttackTrigger;
  void onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets) override {
    // Without entries the needed number would be 0, which an empty target list also meets, so a
    // skill without entries does not react at all.
    if (execution.oper.damageOp && isReady() && !skill_.getData().triggerSubInfo.isEmpty() &&
        targets.size() >= toInt(info(0, 0)))
      fire(execution.self, &execution.self);
  }
};

// Adds the first operation of its own skill to an operation of another skill.
class OtherSkillTrigger : public AttackTrigger {
 public:
  using AttackTrigger::AttackTrigger;
  void onPreExecuteOperation(const OperationExecution& execution) override {
    // These buffs have to be there before the other operation is calculated. The call after the
    // operation removes them under the same condition, so matches must give the same answer both
    // times.
    if (matches(execution)) execution.self.abilities().addMutableBuffDebuff(own()->operBuffUnits);
  }
  void onDoExecuteOperation(const OperationExecution& execution, OperationExecuteFlag, int randomIdx, Monster& target,
                            OperationResult& result) override {
    if (!matches(execution)) return;
    // Keeps the user, run, timing and target of the running operation, but puts in the skill and
    // operation of this trigger.
    OperationExecution added{
        skill_,           *own(), execution.self, execution.skillRunId, execution.timingIdx, execution.firstTarget,
        execution.invoker};
    // Only calculates. The outcome is merged into the result of the other skill and is applied
    // together with it.
    auto more = skill_.DoExecuteOperation(added, OperationExecuteFlag::CalcOper, randomIdx, target);
    if (!more) return;
    // The added state has a slot of its own, so both states can take effect. A dot, warp or
    // special effect replaces that of the other skill, and other parts of the added result are not
    // taken over.
    if (more->abnormalState) result.abnormalState2 = more->abnormalState;
    if (more->dot) result.dot = more->dot;
    if (more->warpInfo) result.warpInfo = more->warpInfo;
    if (more->specialEffect) result.specialEffect = more->specialEffect;
  }
  void onPostExecuteOperation(const OperationExecution& execution) override {
    if (matches(execution))
      execution.self.abilities().removeMutableBuffDebuff("OtherSkillTrigger.onPostExecuteOperation",
                                                         skill_.getSkillType(), own()->operBuffUnits);
  }

 private:
  const SkillOperation* own() const { return skill_.getData().oper0.get(); }
  bool matches(const OperationExecution& execution) const {
    auto& other = execution.skill;
    // Checking own first lets the callers use it without a null check. Comparing the addresses
    // keeps a skill from extending its own operations.
    return own() && &other != &skill_ && other.getSkillType() == toInt(info(0, 0)) &&
           other.getData().getOperNum(execution.oper) == toInt(info(1, 0));
  }
};

}  // namespace

// Damage triggers also need the unit, because they subscribe to its damage event when they are
// built.
std::unique_ptr<ITrigger> TriggerFactory::createTriger(Monster& monster, Skill& skill) {
  switch (skill.getData().triggerType) {
    case MonsterSkillTriggerType::HpTrigger:
      return std::make_unique<HpTrigger>(skill);
    case MonsterSkillTriggerType::HpTriggerOnOff:
      return std::make_unique<HpTriggerOnOff>(skill);
    case MonsterSkillTriggerType::DropHpRapidly:
      return std::make_unique<DropHpRapidlyTrigger>(monster, skill);
    case MonsterSkillTriggerType::EveryDamage:
      return std::make_unique<EveryDamageTrigger>(monster, skill);
    case MonsterSkillTriggerType::StrongDamage:
      return std::make_unique<StrongDamageTrigger>(monster, skill);
    case MonsterSkillTriggerType::MultiHit:
      return std::make_unique<MultiHitTrigger>(skill);
    case MonsterSkillTriggerType::OnOtherSkill:
      return std::make_unique<OtherSkillTrigger>(skill);
    default:
      return nullptr;
  }
}

}  // namespace KelvoBattleLib
