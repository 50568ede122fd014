/*
 * Manages the skills and projectiles of one unit: resetInfo() builds the skills, update() advances
 * both kinds in each frame, and the execute methods start runs. skills_ holds every skill, while
 * the other skill lists group the same objects by use. activities_ matches skills_ index by index,
 * so the two must change together. It lets update() pass over resting skills without touching
 * them, which is why starting a run requires wake(). Objects removed during a frame stay in memory
 * until the next update(), since callers may still be using them.
 */
#include "KelvoBattleLib/battle/skills/SkillManager.h"

#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/skills/SkillModifier.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

using Trigger = MonsterSkillTriggerType;

// --- setup and update

// The skills of a pet grow with it, so each pet has its own copies of the rows.
SkillRow SkillManager::buildSkillData(RaceType raceType, const MonsterSkillInfo& skillInfo) const {
  auto row = Data::table<SkillTable>()->GetSkillByLevel(raceType, skillInfo.skillType, skillInfo.skillLevel);
  // Other units share the row of the table, which therefore mustn't be changed through them. A
  // missing row is passed on as null for resetInfo() to handle.
  if (!row || SkillModifier::of(body_).isEmpty()) return row;
  return Ref<const SkillData>(row->Clone());
}

static bool isReaction(const SkillData& data) {
  // Depends on the order of the enum: a new reaction has to be placed between the two markers,
  // which are included.
  return data.triggerType >= Trigger::ReactionTrigger_Start && data.triggerType <= Trigger::ReactionTrigger_End;
}

void SkillManager::resetInfo(const List<Ref<MonsterSkillInfo>>& skillInfos) {
  onDamage.clear();
  // Must precede the clearing. The rebuild may have been caused by the update() of one of these
  // skills, which has to survive until that call returns.
  keepUntilUpdate(skills_);
  for (auto* list : {&skills_, &defaultSkills_, &activeSkills_, &reactionSkills_, &attackTriggers_}) list->clear();
  activities_.clear();
  if (skillInfos.isEmpty()) return;
  auto race = Data::GetChrData(body_.getInfo().raceType)->GetSkillId();
  for (auto& info : skillInfos) {
    auto data = buildSkillData(race, *info);
    if (!data) {
      Logger::error(format("Unknown skill {0}", SkillData::MakeId(race, info->skillType)));
      // Skipped before either list has grown, so the indexes of skills_ and activities_ still
      // match.
      continue;
    }
    if (data->projectile && !data->projectile->projectileData)
      Logger::error("projectileData is null " + data->GetId().str());
    auto skill = skills_.add(make<Skill>(body_, data));
    // mayRun starts as true, so the first update() visits the skill and finds out whether it is at
    // rest.
    activities_.push_back({data->skillType, true, skill->hpRange()});
    if (skill->attackTrigger()) addAttackTrigger(skill);
    (data->isDefault ? defaultSkills_ : isReaction(*data) ? reactionSkills_ : activeSkills_).add(skill);
  }
  // Chances of 1, 0.2 and 0.5 become 0.2, 0.5 and 1; equal ones keep their order. Players keep the
  // order of skillInfos. Sorting this list doesn't disturb the indexes shared by skills_ and
  // activities_.
  if (!body_.isPlayer())
    std::stable_sort(activeSkills_.begin(), activeSkills_.end(),
                     [](auto& a, auto& b) { return a->getData().useChance < b->getData().useChance; });
}

void SkillManager::update(float deltaTimeOri, float deltaTime) {
  // Releases what the previous frame removed, which had to outlast the calls that removed it.
  removed_.clear();
  auto section = body_.world().perf().enter("skills.update");
  for (size_t i = 0; i < activities_.size(); ++i) {  // an update may replace all skills
    auto& activity = activities_[i];
    // A resting skill with a range up to 0.3 is skipped at an HP ratio of 0.8 and visited at 0.25.
    // With an empty range it is skipped until something wakes it.
    if (!activity.mayRun && (activity.hpRange.isEmpty() || !activity.hpRange.contains(body_.getCurHpRatio()))) continue;
    auto& skill = *skills_[int(i)];
    // Written before the update, which may replace activities_ and invalidate this reference. A
    // skill whose run ends in the update is therefore visited once more before it rests.
    activity.mayRun = !skill.isAtRest();
    skill.update(body_, deltaTimeOri, deltaTime);
  }
  section.next("projectile.advance");
  for (int i = 0; i < projectiles_.size();) {
    auto& projectile = *projectiles_[i];
    if (!projectile.isDone()) projectile.advance(deltaTimeOri);
    // Asked again because advance() may have finished it. The index grows only if the projectile
    // stays, as a removal puts another one in its place.
    if (!projectile.isDone()) {
      ++i;
    } else if (isProjectileAlive(projectile)) {  // its own hit may have cancelled it already
      body_.events().onProjectileDestroyed(projectile, true);
      // Stored here before leaving the list, or the last reference could go while this one is
      // still in use.
      removed_.push_back(&projectile);
      projectiles_.remove(&projectile);
    }
  }
}

void SkillManager::sync(ISynchronizer& s) {
  // Reading may start runs without calling wake(), so the next update() has to visit all skills.
  for (auto& activity : activities_) activity.mayRun = true;
  // The skills carry no ID here and are matched by position. Both sides must have built the same
  // ones in the same order.
  skills_.forEach([&](const Ref<Skill>& skill) { skill->sync(s); });
  auto sent = projectiles_;
  if (s.reading()) {
    keepUntilUpdate(projectiles_);
    // The list is emptied before the loop, so handlers don't find the discarded projectiles in it.
    for (auto& projectile : std::exchange(projectiles_, empty)) body_.events().onProjectileDestroyed(*projectile, true);
  } else {
    sent.removeIf([](auto& projectile) { return !projectile->firedata().needSync(); });
  }
  int count = sent.size();
  s("cnt", count);
  for (int i = 0; i < count; ++i) {
    int skillType = s.reading() ? 0 : sent[i]->skill().getSkillType();
    // The type goes first, because the reader needs the skill to know which kind of projectile to
    // create before it can read the rest.
    s("skillType", skillType);
    if (!s.reading()) {
      sent[i]->sync(s);
      continue;
    }
    auto* skill = findSkill(skillType);
    auto* fire = skill ? skill->getData().projectile.get() : nullptr;
    auto row = fire ? rowOf(*fire) : nullptr;
    // Can't just be skipped: without an object to read it, the data of this projectile would be
    // taken for the next entry.
    if (!row) throw Error(format("the skill {0} has no projectile", skillType));
    auto projectile = ProjectileTable::create(*row, body_, *skill, *fire);
    projectile->sync(s);
    projectiles_.add(projectile);
  }
}

Skill* SkillManager::findSkill(int skillType) const {
  // Searches activities_, where the types lie side by side, instead of following a pointer to each
  // skill.
  for (size_t i = 0; i < activities_.size(); ++i)
    if (activities_[i].type == skillType) return skills_[int(i)].get();
  return nullptr;
}
Skill* SkillManager::getDefaultSkill(int num) const {
  return defaultSkills_.has(num) ? defaultSkills_[num].get() : nullptr;
}

// --- using skills

void SkillManager::wake(const Skill& skill) {
  int i = skills_.indexIf([&](auto& known) { return known.get() == &skill; });
  // A skill that a rebuild has removed from the list isn't found and is ignored.
  if (i >= 0) activities_[i].mayRun = true;
}

void SkillManager::startCooltime(const Skill& skill) {
  if (float time = skill.getData().cooltime; time > 0) body_.addCooltime(skill.getSkillType(), time);
}

void SkillManager::executeSkill_internal(Skill& skill, const SkillTarget& target) {
  body_.decreaseMp(skill.mpCost());
  startCooltime(skill);
  body_.setDir(target.getPos(body_.world()) - body_.getPos());
}

// A side that doesn't control the unit waits for the server to activate the skill.
void SkillManager::executeSkill(Skill& skill, const SkillTarget& target, int skillRunId) {
  executeSkill_internal(skill, target);
  // Mana, cooldown and direction have been applied by now, even on a side where the run itself has
  // to wait.
  if (!body_.controlOwner_Skill()) return;
  activate(skill, target, skillRunId);
  if (skill.getData().IsDamageSkill()) body_.states.updateEvent(MonsterStateEventType::OnAttack, &body_);
}

void SkillManager::activate(Skill& skill, const SkillTarget& target, int skillRunId) {
  wake(skill);
  skill.activate(skillRunId, target);
  body_.events().onSkillActivated.raise(body_, skill.getSkillType(), target, skillRunId);
  applySkillDelays(skill);
}

void SkillManager::activatePassive(Skill& skill, const SkillTarget& target, int skillRunId) {
  wake(skill);
  skill.activatePassive(skillRunId, target);
  body_.events().onSkillActivated.raise(body_, skill.getSkillType(), target, skillRunId);
}

void SkillManager::applySkillDelays(const Skill& skill) {
  auto& data = skill.getData();
  // Without a postActionDelay, the postMoveDelay of the row has no effect either.
  if (data.postActionDelay <= 0) return;
  float speed = body_.getAttackSpeed() > 0 ? body_.getAttackSpeed() : 1;
  // With a global delay of 0.2, a postActionDelay of 1 and an attack speed of 2, this gives 0.7. A
  // speed of zero or less counts as 1, which avoids dividing by it.
  float action = body_.getGlobalSkillDelay() + data.postActionDelay / speed;
  float move = body_.getGlobalSkillDelay() + data.postMoveDelay / speed;
  // Delays are only ever extended here, so a short skill can't cut a longer delay that is still
  // running.
  if (action > body_.getActionDelay()) body_.setActionDelay(action);
  if (move > body_.getMoveDelay()) body_.setMoveDelay(move);
}

void SkillManager::executePassive(Skill& skill, const SkillTarget& target, int skillRunId, Monster* invoker) {
  auto& data = skill.getData();
  // Ends the old run properly before its ID is overwritten, so that its states are removed and its
  // event is raised.
  if (body_.world().isServer() && skill.isActivated()) skill.deactivate(true);
  // Skills for death get no run with a clock. Both operations execute at once as timing 0,
  // whatever timings the row gives them.
  if (data.triggerType == Trigger::OnDead) {
    auto pivot = skill.getRangePivotPos(0, target.getPos(body_.world()));
    auto targets = skill.getSkillTargetMobs(body_, target, {.includeDisappear = true});
    // Leaves before startCooltime(), so a death without targets costs no cooldown.
    if (targets.isEmpty()) return;
    for (auto* oper : {data.oper0.get(), data.oper1.get()})
      if (oper) skill.executeOperation({skill, *oper, body_, skillRunId, 0, target, invoker}, targets, pivot);
  } else {
    activatePassive(skill, target, skillRunId);
  }
  startCooltime(skill);
}

static bool isStatic(const Skill& skill) { return skill.getData().triggerType == Trigger::OnBattleStarted; }

void SkillManager::executeStaticPassiveSkill() {
  reactionSkills_.forEach([this](const Ref<Skill>& skill) {
    if (!isStatic(*skill)) return;
    bool forOwner = skill->getData().targetType == MonsterSkillTargetType::Owner;
    // The ID -1 differs from 0, so a static skill without a cooldown counts as active until
    // deactivateStaticPassiveSkill() ends it.
    executePassive(*skill, SkillTarget(forOwner ? body_.owner() : &body_), -1, &body_);
  });
}

void SkillManager::deactivateStaticPassiveSkill() {
  reactionSkills_.forEach([](const Ref<Skill>& skill) {
    if (isStatic(*skill)) skill->deactivate(true);
  });
}

bool SkillManager::selectAndExecuteReactionSkill(MonsterSkillTriggerType trigger, Monster* invoker, AttributeType) {
  // The copy holds references, so the skill passed to the event stays in memory even if a handler
  // rebuilds the lists.
  for (auto& skill : List(reactionSkills_)) {
    auto& data = skill->getData();
    if (skill->isReady() != Skill::Readiness::Ready || data.triggerType != trigger) continue;
    // With a useChance of 0.3, a roll of 0.25 passes and 0.4 doesn't. The roll comes after the
    // checks above; drawing it earlier would shift the random numbers of everything that follows
    // in the battle.
    if (body_.world().getRandom().NextDouble() > data.useChance) continue;
    auto target = skill->findSkillTarget(body_, data.maxDist, {});
    if (target.IsNone()) continue;
    // Started before the event, so a handler that causes the same trigger again finds the skill
    // cooling down. The skill isn't executed here; that is up to the handlers. At most one
    // reaction is chosen per call.
    startCooltime(*skill);
    body_.events().onPassiveTriggered.raise(body_, *skill, target, invoker, true);
    return true;
  }
  return false;
}

void SkillManager::StopAll() {
  skills_.forEach([](const Ref<Skill>& skill) {
    // Passive runs go on, as they don't belong to an action that could be interrupted.
    if (skill->isActivated() && !skill->isPassive()) skill->deactivate(true);
  });
}

// --- notifications for triggers

void SkillManager::addAttackTrigger(Ref<Skill> skill) { attackTriggers_.add(std::move(skill)); }

// Doesn't copy the list, since this runs several times per hit. A trigger may still rebuild the skills of the unit: the
// removed ones stay in memory until the next update().
template <class Notify>
void SkillManager::notifyAttackTriggers(Notify notify) {
  for (int i = 0; i < attackTriggers_.size(); ++i) notify(*attackTriggers_[i]->attackTrigger());
}

void SkillManager::onPreExecuteOperation(const OperationExecution& execution) {
  // Added before the triggers are told, so they already see the buffs of the operation. Each call
  // needs a matching onPostExecuteOperation(), or the buffs would stay on the unit.
  body_.abilities().addMutableBuffDebuff(execution.oper.operBuffUnits);
  notifyAttackTriggers([&](IAttackTrigger& trigger) { trigger.onPreExecuteOperation(execution); });
}
void SkillManager::onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets) {
  notifyAttackTriggers([&](IAttackTrigger& trigger) { trigger.onExecuteOperation(execution, targets); });
}
void SkillManager::onDoExecuteOperation(const OperationExecution& execution, OperationExecuteFlag flags, int randomIdx,
                                        Monster& target, OperationResult& result) {
  // The result is passed on as a mutable reference, so a trigger sees what earlier ones in the
  // list have changed.
  notifyAttackTriggers(
      [&](IAttackTrigger& trigger) { trigger.onDoExecuteOperation(execution, flags, randomIdx, target, result); });
}
void SkillManager::onPostExecuteOperation(const OperationExecution& execution) {
  // Removed before the triggers are told, so unlike in onPreExecuteOperation() they see the unit
  // without these buffs.
  body_.abilities().removeMutableBuffDebuff("onPostExecuteOperation", execution.skill.getSkillType(),
                                            execution.oper.operBuffUnits);
  notifyAttackTriggers([&](IAttackTrigger& trigger) { trigger.onPostExecuteOperation(execution); });
}

}  // namespace KelvoBattleLib
