/*
 * Takes a unit's skills from choice through start to effect, and keeps the cooldowns and the main
 * target that go with them. getAvailableActiveSkill proposes a skill, selectSkill checks one and
 * hands it to skillAction_, and executeSkill runs it through skillMgr. The effects come back as an
 * OperationResult, which executeOperationResult applies to the unit it is called on. The combo
 * ties two of these steps together: executeSkill stores comboNum_, and the next doSelectSkill
 * reads it to find the following basic attack.
 */
#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {

// --- selecting and starting skills

bool Monster::canUseSkill() const {
  return !reviveAction_.isActive() && !retreatAction_.isActive() && !warpAction_.isActive() &&
         !skillAction_.isActive() && !operateAction_.isActive();
}

// A skill triggered by OnCC skips both state checks, so a unit under crowd control can still use
// it. For the others stopAttack_ blocks everything, while stopSkill_ leaves the basic attacks.
bool Monster::canSelectSkill(const Skill& skill) const {
  if (IsDead() || skill.isReady() != Skill::Readiness::Ready) return false;
  bool freesItself = skill.getData().triggerType == MonsterSkillTriggerType::OnCC;
  if (!freesItself && (stopAttack_ || (stopSkill_ && !skill.isDefault()))) return false;
  return skill.canSelect();
}

// With force, canSelectSkill is skipped, but the unit must still be alive and have the skill.
// False means that nothing was changed or started.
bool Monster::selectSkill(int skillType, const SkillTarget& target, int skillRunId, SelectSkillOptions options) {
  auto* skill = IsDead() ? nullptr : findSkill(skillType);
  if (!skill || (!options.force && !canSelectSkill(*skill))) return false;
  doSelectSkill(skill, target, skillRunId, options);
  return true;
}

// Basic attacks form a combo in the order of their numbers, as long as each one follows soon enough.
void Monster::doSelectSkill(Skill* skill, const SkillTarget& target, int skillRunId, SelectSkillOptions options) {
  moveToTargetAction_.stop();
  if (!options.dontUseCombo) {
    if (comboRemainTicks_ >= 1 && skill->isDefault()) {
      // Within a combo the requested number doesn't count. With three basic attacks, 0 is followed
      // by 1 and 1 by 2; after 2, next is 3, which isn't below 3, so the combo begins again at 0.
      int next = comboNum_ + 1;
      if (auto* follower = findSkill(next < skillMgr.getDefaultSkillNum() ? next : 0)) skill = follower;
    }
    // The window for the next attack is the delay of the skill that really starts plus one second.
    // Any other skill sets it to 0 and so ends the combo.
    comboRemainTicks_ = skill->isDefault() ? GameTime::secToTicks(skill->getData().postActionDelay + 1) : 0;
  }
  skillAction_.start(skill, target, skillRunId);
}

void Monster::executeSkill(Skill* skill, const SkillTarget& target, int skillRunId) {
  if (!skill) return;
  // The type of a basic attack is also its place in the combo, so these types must run from 0
  // without gaps.
  int comboNum = skill->isDefault() ? skill->getSkillType() : 0;
  skillMgr.executeSkill(*skill, target, skillRunId);
  if (isRiding()) rideOn(nullptr);
  comboNum_ = comboNum;
}

std::optional<Monster::SkillChoice> Monster::getAvailableActiveSkill(Monster* mainTarget, SkillUse use,
                                                                     FunctionRef<bool(Monster&, int skillType)> test) {
  // The first skill that passes every test wins, so the order of getActiveSkills is the priority.
  // Nothing is started here; the caller gets the type and the target.
  for (auto& skill : skillMgr.getActiveSkills()) {
    if (use == SkillUse::Heal && !skill->getData().IsHeal()) continue;
    if ((test && !test(*this, skill->getSkillType())) || !canSelectSkill(*skill)) continue;
    auto target = skill->updateSkillTarget(*this, mainTarget);
    if (!target.IsNone() && skill->inValidSituation(*this, target)) return SkillChoice{skill->getSkillType(), target};
  }
  return {};
}

// --- effects of skills on the unit

void Monster::executeSkillOperationByServer(const OperationId& id, Monster& target,
                                            const Ref<OperationResult>& result) {
  auto* skill = findSkill(id.skillType);
  if (!skill) return;
  // Set before the operation runs, so that code called from there already finds the attacker.
  target.attackerId = Id();
  skill->executeOperationByServer(id, target, result);
}

void Monster::executeOperationResult(Monster* executer, const OperationResult& result, bool byServer) {
  auto section = world().perf().enter("executeOperationResult");
  if (result.specialEffect) ExecuteSpecial(executer, *result.specialEffect);
  if (result.dot) addDot(executer, result.dot);
  if (result.selfDmg) takeDamage(executer, *result.selfDmg, {.byServer = byServer});
  for (auto& state : {result.abnormalState, result.abnormalState2})
    if (state) states.addSkillState(*state);
  // A miss and damage exclude each other. When the unit is its own executer, dmgInfo is skipped
  // and only selfDmg above hurts it.
  if (auto damage = result.dmgInfo; damage && damage->miss) {
    skillMgr.selectAndExecuteReactionSkill(MonsterSkillTriggerType::OnEvade, executer, AttributeType::None);
    missDamage(executer, *damage);
  } else if (damage && executer != this) {
    takeDamage(executer, *damage, {.doReaction = true, .byServer = byServer});
  }
  if (auto warp = result.warpInfo) {
    warpTo(*warp);
    setActionDelay(std::max(actionDelay_, warp->actionDelay));
    setMoveDelay(std::max(moveDelay_, warp->actionDelay));
  }
  if (result.healAmount > 0) Heal(result.healAmount);
}

void Monster::ExecuteSpecial(Monster* executer, const SpecialEffectInfo& effect) {
  switch (effect.type) {
    case SpecialEffectType::None:
      break;
    case SpecialEffectType::RemoveShield:
      return states.removeAllShields();
    case SpecialEffectType::RemoveGoodBufs:
      return states.removeGoodBufs();
    case SpecialEffectType::RemoveBadBufs:
      return states.removeBadBufs();
    case SpecialEffectType::ConvertHpToMp:
      return convertHpToMp(effect.arg0, effect.arg1);
    case SpecialEffectType::ReduceDebuffTime:
      return states.reduceDebuffTime(effect.arg0);
    case SpecialEffectType::RemoveAllDotDmg:
      return removeAllDotDmg();
    case SpecialEffectType::Taunt:
      // Without an executer the old aggro stays. Otherwise it must be cleared first, since
      // clearing afterwards would remove the taunt too.
      if (!executer) return;
      aggro().Clear(*this);
      return aggro().AddAggro(*this, *executer, AggroType::Taunt);
    case SpecialEffectType::RemoveAbnormal:
      return states.removeAbnormal(effect.arg0);
  }
}

// --- cooldowns and costs

void Monster::addCooltime(int type, float time) {
  constexpr float noneAtAll = 1'000'000;
  float reduced = abilities_->getAbility(MonsterAbilityType::CooltimeReduce);
  // With a maximum of 0.4, a reduction of 0.25 turns 8 s into 6 s, and 0.9 counts as 0.4 and gives
  // 4.8 s. Clamp01 keeps a negative reduction from lengthening the cooldown. From noneAtAll on,
  // the maximum doesn't apply.
  if (reduced >= noneAtAll)
    time = 1;
  else
    time *= MathHelper::Clamp01(1 - std::min(reduced, Data::table<BattleParameter>()->maxCooltimeReduce));
  startCooltime(type, time, time);
}

void Monster::setCooltime(int skillType, float remain, float total) {
  // Unlike addCooltime, this takes the times as they are, without any reduction.
  if (remain > 0)
    startCooltime(skillType, remain, total);
  else
    cooltimes_.removeIf([&](auto& cooltime) { return cooltime.type == skillType; });
}

void Monster::startCooltime(int type, float remain, float total) {
  cooltimes_.replaceOrAdd({type, remain, total}, [&](auto& cooltime) { return cooltime.type == type; });
}

bool Monster::hasCooltime(int type) const {
  return cooltimes_.any([&](auto& cooltime) { return cooltime.type == type; });
}

Monster::Cooldown Monster::getCooldown(int skillType) const {
  Cooldown cooldown;
  auto atLeast = [&](float remain, float total) {
    if (remain <= cooldown.remainTime) return;
    cooldown.remainTime = remain;
    cooldown.totalTime = total;
  };
  for (auto& cooltime : cooltimes_) {
    // Every running cooldown also delays the other skills. If 4.5 s of 5 s remain, 0.5 s have
    // passed, and a global cooldown of 1 s still has 0.5 s to go. The longest wait is the one
    // reported.
    float elapsed = cooltime.totaltime - cooltime.remaintime;
    atLeast(globalSkillCooltime_ - elapsed, globalSkillCooltime_);
    if (cooltime.type == skillType) atLeast(cooltime.remaintime, cooltime.totaltime);
  }
  float tolerance = world().isServer() ? 1.5f : 0;  // the clock of the client may be ahead
  cooldown.mustWait = cooldown.remainTime > tolerance && cooldown.totalTime > 0;
  return cooldown;
}

void Monster::setReqMana(int skillType, Ref<const Amount> mana) {
  if (auto* skill = findSkill(skillType)) skill->setReqMana(std::move(mana));
}

// --- targets

Monster* Monster::mainTarget() {
  auto find = [this] { return mainTargetLink_ ? mainTargetLink_->get() : nullptr; };
  auto* target = find();
  if (!target && mainTarget_) {  // a newer unit may have the same uid
    mainTargetLink_ = world().findMonsterLink(mainTarget_);
    target = find();
  }
  // Reading the target also forgets it once either unit is dead. No event is raised for that,
  // unlike in SetMainTarget.
  if (target && !target->IsDead() && !IsDead()) return target;
  mainTarget_ = 0;
  mainTargetLink_ = nullptr;
  return nullptr;
}

void Monster::SetMainTarget(Monster* target) {
  // A pet is ignored and the present target stays, whereas null clears it.
  if (!target || !target->isPet()) SetMainTarget(target ? target->getUid() : 0);
}

void Monster::SetMainTarget(uint64_t targetId) {
  auto* target = IsDead() ? nullptr : world().findMonster(targetId);
  mainTarget_ = target && !target->IsDead() ? targetId : 0;
  mainTargetLink_ = nullptr;
  // Raised on every call, even if the target is the same or was refused, in which case listeners
  // get 0.
  events().onSetMainTarget.raise(*this, mainTarget_);
}

Monster* Monster::findNearestEnemy(const List<RaceType>& races) {
  float sight = getSight();
  return sight > 0 ? world().monsterList->getNearestEnemy(*this, sight, races) : nullptr;
}

}  // namespace KelvoBattleLib
