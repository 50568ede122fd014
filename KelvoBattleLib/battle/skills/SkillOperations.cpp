// What a skill does at its timings, when a projectile hits, and when a server sends a result.

#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/log/StepLog.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

namespace {

using Flag = OperationExecuteFlag;
using Ability = MonsterAbilityType;
constexpr std::string_view stateLog = "abnormalstate";

bool has(Flag flags, Flag flag) { return (int(flags) & int(flag)) != 0; }
const AbilityCalcParameter& formulas() { return *Data::table<AbilityCalcParameter>(); }

// Draws random chances and counts them.
struct Chances {
  // Starts at the index of the target and ends up as the randomIdx that onDoExecuteOperation()
  // gets.
  int count = 0;
  bool draw(float chance) {
    // A chance of 0 or below fails without using up a random number. A chance of 1 or more still
    // draws one, so the count depends on which chances are possible and not on how they turn out.
    if (!(chance > 0)) return false;
    ++count;
    return MersenneTwister::instance().NextFloat() < chance;
  }
};

// Gives the unit the operation's own abilities while "body" runs.
template <class Body>
void within(const OperationExecution& execution, Body body) {
  auto& skills = execution.self.skillMgr;
  try {
    // Stands inside the try block, so that the abilities are also taken back if adding them fails
    // halfway.
    skills.onPreExecuteOperation(execution);
    body();
  } catch (...) {
    // Without this, an exception from the body would leave the operation's abilities on the unit.
    skills.onPostExecuteOperation(execution);
    throw;
  }
  skills.onPostExecuteOperation(execution);
}

// --- parts of an operation

Ref<SpecialEffectInfo> specialEffect(const SkillSpecialOpData& part) {
  // Rows may leave out arguments. The replacement depends on the type: ConvertHpToMp without
  // arguments gets 0.5 and 1.
  auto arg = [&](int i, float otherwise) { return part.args.get(i, otherwise); };
  switch (part.type) {
    case SpecialEffectType::None:
      return nullptr;
    case SpecialEffectType::ConvertHpToMp:
      return make<SpecialEffectInfo>(part.type, arg(0, 0.5f), arg(1, 1));
    case SpecialEffectType::ReduceDebuffTime:
      return make<SpecialEffectInfo>(part.type, arg(0, 0), 0.f);
    case SpecialEffectType::RemoveAbnormal:
      return make<SpecialEffectInfo>(part.type, arg(0, 1), 0.f);
    default:
      return make<SpecialEffectInfo>(part.type, 0.f, 0.f);
  }
}

// Uses the abilities of the attacker only. For direct hits, the target has its say later, in
// calcTakingDamage().
Ref<DamageInfo> damageOf(const Monster& self, AttributeType attribute, float rate, bool blowaway) {
  auto damage = make<DamageInfo>(attribute, 0.f, false, blowaway);
  AbilityCalcParameter::calcDamage(self.abilities(), attribute, rate, *damage);
  return damage;
}

// Units in one of these states can't evade, see strike().
bool isHelpless(const Monster& unit) {
  using enum MonsterStateType;
  return unit.checkState(Stun) || unit.checkState(Sleep) || unit.checkState(Frozen);
}

// Returns true if the target is hit.
bool strike(const OperationExecution& execution, Monster& target, Chances& chances, OperationResult& result) {
  auto& [skill, oper, self, runId, timingIdx, firstTarget, invoker] = execution;
  auto& part = *oper.damageOp;
  bool warps = oper.warpOp && oper.warpOp->targetType != MonsterWarpTargetType::Self;
  // The damage also counts as blowaway if the operation moves its target by a warp, even if the
  // damage part doesn't ask for it.
  auto damage = damageOf(self, part.attrType, part.dmgRate, part.blowaway || warps);
  auto miss = [&] {
    damage->miss = true;
    damage->dmg = 0;
  };
  auto &own = self.abilities(), &others = target.abilities();
  // Drawn before the evasion, so that the blood sucking and the reflection below are based on the
  // raised damage.
  if (chances.draw(formulas().calcCriticalChance(own, others))) {
    damage->isCritical = true;
    damage->dmg = formulas().calcCriticalDamage(damage->dmg);
  }
  bool evaded = chances.draw(AbilityCalcParameter::calcEvadeChance(own, others));
  // For such a target, neither evasion nor darkness turns the hit into a miss.
  bool dead = target.isServerDead();
  if (evaded && !dead) {
    if (!isHelpless(target)) miss();
  } else {
    if (self.checkState(MonsterStateType::Dark) && skill.isDefault() && !dead) miss();
    // A miss in the dark has already set the damage to 0, so that nothing is sucked. Otherwise,
    // damage of 200 at a rate of 0.1 adds 20 to the healing.
    if (float sucked = damage->dmg * part.bloodsuckingRate; part.bloodsuckingRate > 0 && sucked > 0)
      result.bloodSuckingHealAmount += sucked;
  }
  if (!damage->miss) {
    // Every attribute other than Physical is reflected by the magic rate and limited by the
    // magical attack.
    bool physical = part.attrType == AttributeType::Physical;
    float reflected =
        others.getAbility(physical ? Ability::AllPhysicalDamReflectRate : Ability::AllMagicDamReflectRate);
    // Limited by the target's own attack: damage of 300 at a rate of 0.5 would give 150, but a
    // target with an attack of 100 reflects only 100.
    if (reflected > 0)
      result.reflectDmg = std::min(reflected * damage->dmg,
                                   others.getAbility(physical ? Ability::PhysicalAttack : Ability::MagicalAttack));
  }
  // Must stay behind the blood sucking and the reflection, which both count the damage as it was
  // before this call.
  target.calcTakingDamage(&self, self.Level(), *damage);
  result.dmgInfo = damage;
  return !damage->miss;
}

Ref<Dot> damageOverTime(const Monster& self, const SkillDotOpData& part) {
  // Calculated once, when the effect is added, so later changes of the attacker's abilities don't
  // alter it.
  auto damage = damageOf(self, part.attrType, part.dmgRate, false);
  // The duration is split into intervals: 6 seconds with a count of 3 give 2 seconds each. Without
  // a positive count the whole duration is one interval, which also avoids a division by 0.
  return make<Dot>(self.getUid(), self.Level(), part.attrType, damage->dmg,
                   part.count > 0 ? part.duration / float(part.count) : part.duration, part.count);
}

// In seconds. Below 0 for no limit, 0 if the state isn't added at all.
float keepTimeOf(const SkillAbnormalStateOpData& part, const Monster& target) {
  // States without a limit stay so, whatever the tenacity of the target is.
  if (part.keepTime < 0) return -1;
  float keepTime = part.keepTime;
  auto tenacity = getStateTenacityAbility(part.abnormalStateType2);
  // -1 means that no tenacity exists for this state. The value 1 then leaves the time as it is.
  float value = int(tenacity) == -1 ? 1 : target.abilities().getAbility(tenacity);
  // A tenacity of 1 is neutral. 1.5 halves the time, 2 or more removes the state, 0.5 makes it
  // last 1.5 times as long, and nothing can more than double it. Good states aren't shortened.
  if (!part.isGood) keepTime *= std::clamp(2 - value, 0.f, 2.f);
  if (part.abnormalStateType2 == MonsterStateType::Immune)
    keepTime *= 1 + target.abilities().getAbility(Ability::IncreaseImmune);
  return std::max(keepTime, 0.f);
}

void bringState(const OperationExecution& execution, Monster& target, Chances& chances, OperationResult& result) {
  auto& part = *execution.oper.abnormalStateOp;
  auto& data = execution.skill.getData();
  // Immunity only keeps harmful states away, so shields and other good states still arrive.
  bool immune = !part.isGood && target.abilities().getAbility(Ability::ImmuneToAbnormalState) > 0;
  if (immune || part.isEmptyEffect()) return StepLog::log(stateLog, "ImmuneToAbnormalState");
  if (!chances.draw(formulas().calcCCSuccessRate(part.isGood, part.successChance, part.abnormalStateType2,
                                                 execution.self, target)))
    return;
  float keepTime = keepTimeOf(part, target);
  if (keepTime >= 0) StepLog::log(stateLog, "keepTime:{0}", keepTime);
  // The target has resisted completely. Values below 0 go on, as they stand for a state without
  // limit.
  if (keepTime == 0) return;
  if (!target.states.canAddState(part.abnormalStateType2))
    return StepLog::log(stateLog, "canAddState(tarState) == false");

  auto state = make<AbnormalStateInfo>();
  // The state refers to the operation by its number in the skill data. The number, the run and the
  // skill type also make up the uid, whereas the target and the timing don't enter it.
  auto operNum = data.getOperNum(execution.oper);
  state->uid = AbnormalStateInfo::makeUid(execution.skillRunId, operNum, data.skillType);
  state->skillData = execution.skill.row();
  state->skillOperation = data.getOper(operNum);
  state->keepTime = keepTime;
  // The size of the shield is calculated from the target and not from the caster, so a rate refers
  // to the abilities of the unit that is shielded.
  if (part.shieldAmount && part.shieldAmount->val > 0)
    state->shield =
        make<MonsterShield>(part.shieldType, AbilityCalcParameter::calcShieldAmount(target, *part.shieldAmount));
  state->caster = execution.self.getUid();
  result.abnormalState = state;
}

// Drops the height, so that pushes, pulls and dashes go along the ground even if the units stand
// at different heights.
Vector3 onGround(Vector3 dir) {
  dir.y = 0;
  return dir.GetNormalized();
}

// Moves a unit towards "place" or away from it: push, pull, dash or teleport.
void warp(const OperationExecution& execution, Monster& mover, const Vector3& place, Chances& chances,
          OperationResult& result) {
  auto& part = *execution.oper.warpOp;
  auto& self = execution.self;
  // A unit that moves itself is treated like the target of a good state when the success rate is
  // calculated.
  bool willing = &mover == &self;
  if (!chances.draw(formulas().calcCCSuccessRate(willing, 1, MonsterStateType::NoState, self, mover))) return;

  auto& world = self.world();
  auto& pos = mover.getPos();
  auto go = [&](const Vector3& end, float duration, float speed) {
    // Nothing moves yet. The movement is only recorded here, and starts when the result is
    // executed on the unit.
    result.warpInfo = make<WarpInfo>(part, end, part.height, duration, speed);
  };
  auto inWorld = [&](Vector3 goal) {
    if (!world.isValidPosInWorld(goal)) world.clipPosInWorld(goal);
    return goal;
  };
  switch (part.warpType) {
    case MonsterWarpType::None:
      return;
    case MonsterWarpType::Teleport:
      // Ends at the given distance from the place, on the side the unit comes from: from x = 0 to
      // a place at 10 with a distance of 2, the goal is 8.
      return go(world.getEndOfMovablePos(pos, place + (pos - place).GetNormalized() * part.dist), part.duration,
                part.speed);
    case MonsterWarpType::Push: {
      if (!mover.isPushable()) return;
      // With the place at x = 0, a unit at 3 and a distance of 4, the goal is 7, unless something
      // stands in the way.
      auto goal = inWorld(pos + onGround(pos - place) * part.dist);
      // The speed follows from the distance and the duration, for example 4 units in 0.5 seconds
      // give 8. The speed of the row only counts if there is no duration to divide by.
      return go(world.getCollidingPos(pos, goal), part.duration,
                part.duration > 0 ? std::abs(part.dist / part.duration) : part.speed);
    }
    case MonsterWarpType::Pull: {
      float dist = MathHelper::CalcDist2D(pos, place);
      // Units that are already closer than the wanted distance stay where they are. Otherwise the
      // pull would push them away.
      if (!mover.isPushable() || dist < part.dist) return;
      auto goal = inWorld(place + onGround(pos - place) * part.dist);
      // Here the duration follows from the speed: pulled from 6 units away to 1 at a speed of 10,
      // the unit needs 0.5 seconds.
      return go(world.getCollidingPos(pos, goal), part.speed > 0 ? (dist - part.dist) / part.speed : part.duration,
                part.speed);
    }
    case MonsterWarpType::Dash:
    case MonsterWarpType::BackDash: {
      // A negative distance turns the dash towards the place into one away from it.
      float dist = part.warpType == MonsterWarpType::Dash ? part.dist : -part.dist;
      return go(inWorld(pos + onGround(place - pos) * dist), part.duration, part.speed);
    }
  }
}

Ref<MonsterInfo> summoned(const Monster& self, const RaceType& race, const SkillSummonOpData& part) {
  // A unit that summons its own race gets a copy of its own info, which needs a new Id to be told
  // apart. Other races are generated with a level that derives from the summoner's.
  if (race == self.getInfo().raceType) {
    auto twin = clone(self.info());
    twin->Id = Uid::genMon(EntityIdFlag::AI);
    return twin;
  }
  return MonsterGenerator::generateAI(
      self.teamId(), {.raceType = race, .level = part.getSummonLevel(self.Level()), .withSkill = true});
}

void summon(const OperationExecution& execution, const SkillTarget& target) {
  auto& part = *execution.oper.summonOp;
  auto& self = execution.self;
  auto& data = execution.skill.getData();
  int count = 0;
  // The whole list of races is gone through once per round, so an amount of 2 with "Wolf;Bear"
  // gives four units.
  for (int i = 0; i < part.amount; ++i)
    for (auto rest = part.raceType.view(); !rest.empty();) {
      auto end = std::min(rest.find_first_of(",;"), rest.size());
      auto race = trim(rest.substr(0, end));
      // The last name has no separator behind it, and remove_prefix() must not go beyond the end
      // of the view.
      rest.remove_prefix(std::min(end + 1, rest.size()));
      auto info = race.empty() ? nullptr : summoned(self, RaceType(race), part);
      if (!info) continue;
      // The count only includes units that were really created, so skipped names leave no gaps in
      // the formation. The offsets turn with the summoner.
      auto place = target.getPos(self.world()) + MathHelper::RotateVector(data.getRangePivotPos(count), self.getRot());
      if (float more = self.abilities().getAbility(Ability::IncreaseSummonHp); more != 0)
        info->addStaticBufs(make<SkillBuffUnit>(Ability::MaxHp, Amount::Rate(more)));
      if (part.attackBuf && part.attackBuf->val != 0) {
        // A share of the summoner's attack, which is then added as points to both kinds of attack
        // of the new unit.
        float attack = part.attackBuf->calc(self.abilities().getAdaptedAttackPower());
        for (auto ability : {Ability::PhysicalAttack, Ability::MagicalAttack})
          info->addStaticBufs(make<SkillBuffUnit>(ability, Amount::Point(attack)));
      }
      ++count;
      // The unit isn't added here but handed to the listeners of the event, together with the
      // place that can be reached from the summoner.
      self.events().onSummonMonster.raise(execution, info, self.world().getEndOfMovablePos(self.getPos(), place));
    }
}

// Healing and reflected damage that the attacker gets from all targets together.
struct Returns {
  float healing = 0, damage = 0;
  void add(const Ref<OperationResult>& result) {
    // Targets that were skipped, or for which only the effect was shown, have no result.
    if (!result) return;
    healing += result->bloodSuckingHealAmount;
    damage += result->reflectDmg;
  }
  void apply(const OperationExecution& execution, Ref<OperationResult> own) const {
    auto& self = execution.self;
    // Creates the result only when there is something to put into it, so that most operations
    // cause no extra notification for the attacker.
    auto mine = [&]() -> OperationResult& {
      if (!own) own = make<OperationResult>();
      return *own;
    };
    if (healing > 0) mine().healAmount = healing;
    if (damage > 0) {
      auto reflected = make<DamageInfo>(AttributeType::System, damage, false, false);
      // The reflected damage is the sum over all targets and passes through the attacker's own
      // calculation once.
      self.calcTakingDamage(&self, self.Level(), *reflected);
      mine().selfDmg = reflected;
    }
    if (!own) return;
    self.executeOperationResult(&self, *own, self.world().isServer());
    self.events().onExecuteOperationProcToTarget(execution, self, *own);
  }
};

bool isTouched(MonsterSkillApplyType type, const Monster& self, Monster& target) {
  if (type == MonsterSkillApplyType::All) return true;
  // Units that are neither enemy nor friend are reached by All only.
  return self.getRelation(&target) == (type == MonsterSkillApplyType::Enemy ? Relation::Enemy : Relation::Friend);
}

}  // namespace

// If true, this side shows no effects on targets at the timing. They follow in
// executeOperationByServer(), once the server has named the targets.
bool Skill::serverPicksTargets() const { return !body().world().isServer() && data_->EffectNeedTargetListFromServer(); }

void Skill::onOperationTiming(const SkillOperation& oper, int timingIdx) {
  if (oper.isNull()) return;
  auto& unit = body();
  List<Ref<Monster>> targets = empty;
  // Compares addresses, so the caller has to pass the operation of the skill's own data and not a
  // copy.
  if (&oper == data_->operSelf.get())
    targets.add(&unit);
  else
    targets = getSkillTargetMobs(unit, target_, {.timingNum = timingIdx, .includeDisappear = true});
  executeOperation({*this, oper, unit, skillRunId_, timingIdx, target_}, targets,
                   getRangePivotPos(timingIdx, target_.getPos(unit.world())));
}

void Skill::executeOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets,
                             const Vector3& rangePivot) {
  Ref<Object> keep(&execution.self);  // and its skills
  auto& [skill, oper, self, runId, timingIdx, firstTarget, invoker] = execution;
  bool server = self.world().isServer();
  within(execution, [&] {
    self.skillMgr.onExecuteOperation(execution, targets);
    self.events().onExecuteOperation(execution, targets, rangePivot);
    // Skills that trigger at the start of the battle are carried out completely on clients too,
    // without waiting for results. For other skills, clients only show the effect.
    bool all = server || data_->triggerType == MonsterSkillTriggerType::OnBattleStarted;
    auto flags = all ? Flag::All : Flag::Effect;
    Returns returns;
    if (!serverPicksTargets()) {
      auto touched = targets;  // a copy, since callbacks may change the units
      // The index counts all targets, including those of the wrong kind, so it stays the position
      // in the given list.
      for (int i = 0; i < touched.size(); ++i)
        if (isTouched(oper.applyTypeOverride, self, *touched[i]))
          returns.add(DoExecuteOperation(execution, flags, i, *touched[i]));
    }
    // Summons once per operation. With summonToMulti, DoExecuteOperation() does it for each target
    // instead.
    if (server && oper.summonOp && !oper.summonOp->summonToMulti) summon(execution, firstTarget);
    Ref<OperationResult> own;
    // The user of the skill moves once, however many targets there are, and also if there are
    // none.
    if (has(flags, Flag::ProcOper) && oper.warpOp && oper.warpOp->targetType == MonsterWarpTargetType::Self) {
      own = make<OperationResult>();
      Chances chances;
      warp(execution, self, firstTarget.getPos(self.world()), chances, *own);
    }
    // Comes last, as it needs the sums over all targets, but still while the unit has the
    // abilities of the operation.
    returns.apply(execution, own);
  });
}

Ref<OperationResult> Skill::DoExecuteOperation(const OperationExecution& execution, OperationExecuteFlag flags,
                                               int randomIdx, Monster& target) {
  auto& [skill, oper, self, runId, timingIdx, firstTarget, invoker] = execution;
  auto& world = self.world();
  auto timed = world.perf().enter("skill.DoExecute");
  if (target.IsRemovedFromWorld()) return nullptr;
  Ref<Object> keep(&target);
  // Comes before the check for death, so effects are also shown on units that have died but are
  // still in the world.
  if (has(flags, Flag::Effect)) world.events.onExecuteOperationEffectToTarget(execution, target);
  // Clients that only show effects leave here and return no result.
  if (!has(flags, Flag::CalcOper) || target.IsDead()) return nullptr;

  auto result = make<OperationResult>();
  Chances chances{randomIdx};
  if (oper.specialOp) result->specialEffect = specialEffect(*oper.specialOp);
  if (oper.selfDamageOp) {
    result->selfDmg = damageOf(self, oper.selfDamageOp->attrType, oper.selfDamageOp->dmgRate, false);
    self.calcTakingDamage(&self, self.Level(), *result->selfDmg);
  }
  if (oper.healOp) result->healAmount = AbilityCalcParameter::calcHeal(target.abilities(), *oper.healOp->amount);
  // Operations without damage always count as a hit, so that their states and damage over time
  // aren't held back.
  bool hit = !oper.damageOp || strike(execution, target, chances, *result);
  if (oper.dotOp && hit) result->dot = damageOverTime(self, *oper.dotOp);
  if (oper.abnormalStateOp) {
    StepLog::start(stateLog);
    if (hit)
      bringState(execution, target, chances, *result);
    else
      StepLog::log(stateLog, "nohit");
    StepLog::end(stateLog, true);
  }
  if (oper.warpOp && oper.warpOp->targetType != MonsterWarpTargetType::Self) {
    // Push and pull start either from the first target, as the centre of the area, or from the
    // user of the skill.
    bool fromFirst = oper.warpOp->targetType == MonsterWarpTargetType::TargetFromFirst;
    warp(execution, target, fromFirst ? firstTarget.getPos(world) : self.getPos(), chances, *result);
  }
  if (world.isServer() && oper.summonOp && oper.summonOp->summonToMulti) summon(execution, SkillTarget(&target));

  // Has to come before the result is executed, since the triggers get it by reference and may
  // still change it.
  self.skillMgr.onDoExecuteOperation(execution, flags, chances.count, target, *result);
  if (has(flags, Flag::ProcOper)) {
    target.executeOperationResult(&self, *result, world.isServer());
    world.events.onExecuteOperationProcToTarget(execution, target, *result);
  }
  return result;
}

// --- projectiles

template <class Hit>
void Skill::executeHit(Monster& self, const SkillTarget& target, Projectile& projectile, Hit hit) {
  // Projectiles carry out only the first operation.
  if (!data_->oper0) return;
  Ref<Object> keep(&self);  // and its skills and projectiles
  OperationExecution execution{*this,  *data_->oper0, self, projectile.skillRunId(), projectile.timingNum(),
                               target, nullptr};
  within(execution, [&] {
    // A client shows the effect itself unless the server picks the targets. Then it passes no flag
    // at all, and DoExecuteOperation() returns without doing anything.
    auto flags = self.world().isServer() ? Flag::All : serverPicksTargets() ? Flag::None : Flag::Effect;
    self.events().onExecuteOperationByProjectile(execution, projectile);
    Returns returns;
    // Hits everything around the point of impact, or else the one unit that hit() gives, which may
    // be null if the projectile was aimed at a place.
    if (targetable() && projectile.firedata().hitToMulti) {
      auto around = getSkillTargetMobs(self, target, {.includeDisappear = true, .pivot = target.getPos(self.world())});
      for (int i = 0; i < around.size(); ++i) returns.add(DoExecuteOperation(execution, flags, i, *around[i]));
    } else if (Monster* one = hit()) {
      returns.add(DoExecuteOperation(execution, flags, 0, *one));
    }
    returns.apply(execution, nullptr);
  });
}

void Skill::onProjectileHit(Monster& self, const SkillTarget& target, Projectile& projectile) {
  // The unit is looked up at the moment of the hit, whereas the other overload already knows which
  // unit was struck.
  executeHit(self, target, projectile, [&] { return target.hasMonster() ? target.getMonster(self.world()) : nullptr; });
}
void Skill::onProjectileHit(Monster& self, Monster& target, Projectile& projectile) {
  executeHit(self, SkillTarget(&target), projectile, [&] { return &target; });
}

// --- results from the server

void Skill::executeOperationByServer(const OperationId& id, Monster& target, const Ref<OperationResult>& result) {
  auto& oper = data_->getOper(id.operNum);
  if (!oper) return;
  auto& unit = body();
  Ref<Object> keepUnit(&unit), keepTarget(&target);
  // The abilities of the operation have to be there while its result is applied, and have to go on
  // both ways out, hence leave() in the handler and at the end.
  auto& units = oper->operBuffUnits;
  unit.abilities().addMutableBuffDebuff(units);
  auto leave = [&] { unit.abilities().removeMutableBuffDebuff("executeOperationByServer", getSkillType(), units); };
  try {
    // The result may arrive before this side has reached the timing.
    auto& done = getOperTimings(id.operNum);
    if (done.has(id.timingIdx) && !done[id.timingIdx]) {
      // Marked before the call, so that the regular update doesn't run this timing a second time
      // when it gets there.
      done.set(id.timingIdx, true);
      onOperationTiming(*oper, id.timingIdx);
    }
    // executeOperation() has left out the effects on targets in this case, so they are made up for
    // here, for each target that the server names.
    if (serverPicksTargets())
      DoExecuteOperation({*this, *oper, unit, id.skillRunId, id.timingIdx, SkillTarget(&target), &unit}, Flag::Effect,
                         0, target);
    target.executeOperationResult(&unit, *result, true);
  } catch (...) {
    leave();
    throw;
  }
  leave();
}

}  // namespace KelvoBattleLib
