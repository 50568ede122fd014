/*
 * Carries a hit on a unit from its raw amount to the loss of HP, death and revival, and keeps HP,
 * MP and shields within their limits. A DamageInfo travels through the steps and is changed by
 * them. calcTakingDamage only works out the amount. takeDamage applies an amount as it is, first
 * to the shields, then to the HP, and ends in dead if none are left, so callers that want
 * reductions have to calculate first. didDead_ makes a death happen once, until doRevive clears
 * it.
 */
#include <algorithm>
#include <cmath>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/log/StepLog.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

using enum MonsterAbilityType;

// --- HP and MP

float Monster::getCurHpRatio() const { return MathHelper::Clamp01(curHp_ / getMaxHp()); }
// A dead unit shows 0 even if it still has MP, since death doesn't clear them. The check of the
// maximum avoids a division by 0 for units without MP.
float Monster::getCurMpRatio() const {
  float max = getMaxMp();
  return IsDead() || max <= 0 ? 0 : MathHelper::Clamp01(curMp_ / max);
}

// Shields that are neither physical nor magical are added to none.
Monster::HpAndShields Monster::getCurHpValue() const {
  HpAndShields sum{.hp = curHp_};
  for (auto& state : states.getAllState()) {
    auto shield = state->Shield();
    if (!shield) continue;
    auto type = shield->shieldType;
    (type == ShieldType::Physical ? sum.physical : type == ShieldType::Magic ? sum.magical : sum.none) += shield->hp;
  }
  return sum;
}

// The shields are measured against the maximum HP and aren't clamped, so a strong shield can have
// a ratio above 1. The values are listed by position and have to follow the order of the fields.
Monster::HpAndShields Monster::getCurHpRatios() const {
  auto sum = getCurHpValue();
  float max = getMaxHp();
  return {getCurHpRatio(), sum.none / max, sum.magical / max, sum.physical / max};
}

// Returns the sum, limited by the maximum. Reduces the amount to what was actually added.
static float addUpTo(float max, float value, float& amount) {
  // With a maximum of 100, a value of 90 and an amount of 25, the sum is 115. The amount shrinks
  // by 15 to 10, and the result is 100.
  float sum = value + amount;
  if (sum <= max) return sum;
  amount -= sum - max;
  return max;
}

float Monster::increaseHp(float amount) {
  // This call also reduces the amount, so the value returned below is the real gain, which Heal
  // reports to the proxy.
  setCurHp(addUpTo(getMaxHp(), curHp_, amount));
  hpChanged_ = true;
  return amount;
}

float Monster::increaseMp(float amount) {
  setCurMp(addUpTo(getMaxMp(), curMp_, amount));
  return amount;
}

// Takes the whole price or nothing.
bool Monster::decreaseMp(float mp) {
  if (curMp_ < mp) return false;
  setCurMp(curMp_ - mp);
  return true;
}

// An operation can both damage and heal a unit. If the damage has killed it, it stays dead.
void Monster::Heal(float amount) {
  if (!IsDead()) proxy().onHeal(increaseHp(amount));
}

void Monster::convertHpToMp(float hpRate, float mpRate) {
  float maxMp = getMaxMp();
  float cost = curHp_ * hpRate;
  // The conversion must not kill: with 80 HP and a rate of 2 the cost drops from 160 to 79. The
  // loss goes straight to decreaseHp, so shields don't absorb it.
  if (cost >= curHp_) cost = curHp_ - 1;
  DamageInfo damage(AttributeType::None, cost, false, false);
  decreaseHp(this, damage, {.noDead = true});
  increaseMp(maxMp * mpRate);
}

// --- shields

template <class Test>
static MonsterState* findShield(const StateManager& states, Test test) {
  // Used up shields can still be in the list, so a shield without HP counts as none.
  return states.getAllState()
      .getIf([&](auto& state) {
        auto shield = state->Shield();
        return shield && shield->hp > 0 && test(*shield);
      })
      .get();
}

MonsterState* Monster::hasShield() const {
  return findShield(states, [](auto&) { return true; });
}
MonsterState* Monster::hasShield(ShieldType type) const {
  return findShield(states, [&](auto& shield) { return shield.shieldType == type; });
}

// The shields take damage in the order of the states. Without realDamage they keep their HP, but
// the DamageInfo is reduced all the same, so a forecast needs its own copy.
bool Monster::decreaseShieldHp(DamageInfo& damage, bool realDamage) {
  hpChanged_ = true;
  damage.shieldDmg = 0;
  bool shielded = false;
  for (auto& state : states.getAllState()) {
    auto shield = state->Shield();
    if (!shield || shield->hp <= 0 || !shield->isDamagedBy(damage.attrType)) continue;
    // 60 damage on shields of 30 and 50 uses 30 of each and leaves the second with 20.
    float used = std::min(shield->hp, damage.dmg);
    if (realDamage) shield->hp -= used;
    damage.dmg -= used;
    damage.shieldDmg += used;
    damage.shieldType = shield->shieldType;  // even if no damage was left for this shield
    shielded = true;
  }
  return shielded;
}

// --- damage

void Monster::calcTakingDamage(Monster* attacker, int attackerLv, DamageInfo& damage) const {
  // A hit without damage has to stop here, or the minimum of 1 below would turn it into a real
  // one.
  if (damage.dmg <= 0) return;
  constexpr auto log = "takedamage";
  auto formulas = Data::table<AbilityCalcParameter>();
  float& dmg = damage.dmg;
  StepLog::start(log);
  StepLog::log(log, "{0} Lv{1} -> {2} Lv{3}  initDmg: {4}", attacker ? attacker->getInfo().raceType.rtype() : "null",
               attackerLv, info_->raceType.rtype(), Level(), dmg);

  // 0 means that there is no rate. Multiplying by it would cancel the damage.
  if (float rate = attacker ? attacker->getDamageChangeRateByRaceGroup(info_->raceGroup) : 0; rate != 0) dmg *= rate;
  if (checkState(MonsterStateType::Berserker)) {
    dmg *= 1 + Data::table<BattleParameter>()->berserkerStateDamRate;
    StepLog::log(log, "Berserker {0}", dmg);
  }

  // Anything that isn't physical uses the magical rate, even damage without an attribute. The
  // rates are added up, not applied one after the other: 0.3 and 0.1 turn 100 into 60.
  bool physical = damage.attrType == AttributeType::Physical;
  float absorbed = abilities_->getAbility(physical ? AllPhysicalDamAbsorbRate : AllMagicDamAbsorbRate) +
                   abilities_->getAbility(AllDamAbsorbRate);
  if (absorbed > 0 && damage.attrType != AttributeType::System) {
    dmg -= absorbed * dmg;
    StepLog::log(log, "absorbRate: {0}  absorbed: {1}", absorbed, dmg);
  }

  formulas->calcReducedDamageByDef(
      {DamageInfo::GetCorrectionType(attacker, this), DamageInfo::GetCorrectionDamage(attacker, this)}, damage,
      attackerLv, *abilities_);
  StepLog::log(log, "damagereducebyitem {0}", dmg);
  bool byPlayer = attacker && (attacker->isPlayer() || attacker->isPet() || attacker->ownerId() != 0);
  // The level comes from the caller, so the difference can be calculated without an attacker.
  AbilityCalcParameter::calcDamageByLevelDiff(damage, attackerLv - Level(), byPlayer, isPlayer());
  StepLog::log(log, "levelducebyitem {0}", dmg);

  // Immunity and the minimum come after the reductions, but before the last two rates. A hit of
  // 0.2 therefore becomes 1 and is then doubled to 2 by a taken rate of 1, while an immune unit
  // stays at 0.
  if (checkState(MonsterStateType::Immune)) {
    dmg = 0;
    StepLog::log(log, "Immune {0}", dmg);
  } else if (dmg <= 1) {
    dmg = 1;
  }
  if (float taken = abilities_->getAbility(AllTakenDmgRate); taken != 0) dmg *= 1 + taken;
  if (float dealt = attacker ? attacker->abilities().getAbility(AllDamRate) : 0; dealt != 0) dmg *= 1 + dealt;
  // 100 with the rates 0.5 and 0.25 gives 187.5, which counts as 187.
  dmg = std::floor(dmg);
  StepLog::end(log, true);
}

void Monster::takeDamage(Monster* attacker, DamageInfo& damage, TakeDamageOptions options) {
  // Without byServer nothing happens at all, not even waking or turning.
  if (!options.byServer || IsDead()) return;
  if (brain_ && brain_->isPartyFollowing()) options.doReaction = false;
  if (isRiding()) rideOn(nullptr);
  if (attacker && isIdle({.includeMoving = true})) setDir(attacker->getPos() - getPos());
  if (checkState(MonsterStateType::Sleep)) states.removeState(MonsterStateType::Sleep);

  damage.realDmg = 0;  // stays 0 if shields absorb everything
  // System damage goes past the shields.
  if (damage.attrType != AttributeType::System) decreaseShieldHp(damage, true);
  if (damage.dmg > 0) decreaseHp(attacker, damage, {.doReaction = options.doReaction});
  if (options.doReaction) states.updateEvent(MonsterStateEventType::OnBeAttacked, attacker);

  // The server decides whether the unit is dead.
  if (world().isServer())
    damage.targetIsDead = IsDead();
  else if (!damage.targetIsDead && IsDead())
    setCurHp(1);

  skillMgr.onDamage.raise(attacker, damage);
  proxy().onTakeDamage(attacker, damage);
  // Comes after the listeners and the proxy, so they see the hit before the death cleans up the
  // unit.
  if (IsDead() && !didDead_) dead(damage, attacker);
}

void Monster::missDamage(Monster* attacker, const DamageInfo& damage) {
  if (!IsDead()) proxy().onTakeDamage(attacker, damage);
}

void Monster::decreaseHp(Monster* attacker, DamageInfo& damage, HpLossOptions options) {
  hpChanged_ = true;
  damage.realDmg = 0;
  if (damage.dmg <= 0 || world().TestNoDecreaseHp) return;
  float lost = damage.dmg;
  // Also catches a hit that takes exactly the remaining HP.
  if ((immortal || options.noDead) && lost >= curHp_) lost = curHp_ - 1;
  damage.realDmg = lost;
  setCurHp(curHp_ - lost);
  // With 10 HP and 25 damage the HP fall to -15, and the real damage is corrected to 25 - 15 = 10.
  if (curHp_ < 0) {
    damage.realDmg += curHp_;
    setCurHp(0);
  }
  if (!options.doReaction) return;
  // Chosen after the loss, so a deadly hit triggers the OnDead skill. In takeDamage this happens
  // before dead stops the skills.
  auto trigger = IsDead() ? MonsterSkillTriggerType::OnDead : MonsterSkillTriggerType::OnDamaged;
  skillMgr.selectAndExecuteReactionSkill(trigger, attacker, damage.attrType);
}

void Monster::addDot(Monster* attacker, Ref<Dot> dot) {
  dots_.add(std::move(dot));
  if (attacker) aggro().AddAggro(*this, *attacker, AggroType::DamageTaken);
  events().onDotChanged.raise(*this);
}

void Monster::removeAllDotDmg() {
  dots_.clear();
  events().onDotChanged.raise(*this);
}

// --- death and revival

void Monster::dead(const DamageInfo&, Monster* attacker) {
  auto section = world().perf().enter("monster.dead");
  setCurHp(0);
  // didDead_ is set at the very end, so code called from onDead still finds it false.
  if (didDead_) return;
  onDead(attacker);
  states.removeAllAbnormalState();  // removes states that the death itself has added
  didDead_ = true;
}

void Monster::onDead(Monster* killer) {
  if (brain_) brain_->onDead(killer);
  actionDelay_ = moveDelay_ = 0;
  cooltimes_.clear();
  removeAllDotDmg();
  states.removeAllAbnormalState();
  stopAll();
  SetMainTarget(nullptr);
  skillMgr.StopAll();
  skillAction_.stop();
  world().onDead(*this);
  // Cleared last, so commands added by the calls above are dropped too.
  cmds_.clear();
}

void Monster::setServerDead() {
  serverDeadElapsed_ = 0;
  isServerDead_ = true;
}

// Moves the unit at once, but it stays dead until the delay is over and doRevive restores its HP.
void Monster::reviveStart(float hpRate, float mpRate, const Vector3& pos, float angle) {
  constexpr float reviveAfter = 1.5f;
  setPos(pos);
  setRot(angle);
  proxy().onMonsterReviveStart();
  reviveAction_.start(hpRate, mpRate, reviveAfter);
}

// Stopping the action early completes the revival with the rates given at its start.
void Monster::reviveEndOnClient() { reviveAction_.stop(); }

void Monster::doRevive(float hpRate, float mpRate) {
  if (onRevive) onRevive();
  setCurHp(hpRate * getMaxHp());
  setCurMp(mpRate * getMaxMp());
  didDead_ = isServerDead_ = false;
  stopAll();
  cmds_.clear();
  removeAllDotDmg();
  states.removeAllAbnormalState();
  proxy().onMonsterReviveEnd();
  // Has to follow the removal of the states, which could otherwise take away what the passive
  // skills add.
  skillMgr.executeStaticPassiveSkill();
}

}  // namespace KelvoBattleLib
