#include "KelvoBattleLib/battle/skills/SkillManager.h"

#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

void SkillManager::resetInfo(const List<Ref<MonsterSkillInfo>>& skillInfos) {
  onDamage.clear();
  for (auto* list : {&skills_, &defaultSkills_, &activeSkills_, &reactionSkills_, &attackTriggers_}) list->clear();
  if (!skillInfos.isEmpty()) throw Error("not built");
}

void SkillManager::update(float deltaTimeOri, float deltaTime) {
  for (int i = 0; i < skills_.size(); ++i) Ref<Skill>(skills_[i])->update(deltaTimeOri, deltaTime);
  if (!projectiles_.isEmpty()) throw Error("not built");
}

void SkillManager::sync(ISynchronizer& s) {
  skills_.forEach([&](const Ref<Skill>& skill) { skill->sync(s); });
  int projectiles = projectiles_.size();
  s("cnt", projectiles);
  if (projectiles != 0) throw Error("not built");
}
Skill* SkillManager::findSkill(int skillType) const {
  return skills_.getIf([&](auto& skill) { return skill->getSkillType() == skillType; }).get();
}
Skill* SkillManager::getDefaultSkill(int num) const { return defaultSkills_.get(num).get(); }
void SkillManager::executeSkill(Skill&, const SkillTarget&, int) { throw Error("not built"); }
void SkillManager::activate(Skill&, const SkillTarget&, int) { throw Error("not built"); }
void SkillManager::activatePassive(Skill&, const SkillTarget&, int) { throw Error("not built"); }
void SkillManager::executePassive(Skill&, const SkillTarget&, int, Monster*) { throw Error("not built"); }

static bool isStatic(const Skill& skill) {
  return skill.getData().triggerType == MonsterSkillTriggerType::OnBattleStarted;
}

void SkillManager::executeStaticPassiveSkill() {
  reactionSkills_.forEach([this](const Ref<Skill>& skill) {
    if (!isStatic(*skill)) return;
    bool forOwner = skill->getData().targetType == MonsterSkillTargetType::Owner;
    executePassive(*skill, SkillTarget(forOwner ? body_.owner() : &body_), -1, &body_);
  });
}

void SkillManager::deactivateStaticPassiveSkill() {
  reactionSkills_.forEach([](const Ref<Skill>& skill) {
    if (isStatic(*skill)) skill->deactivate(true);
  });
}

bool SkillManager::selectAndExecuteReactionSkill(MonsterSkillTriggerType, Monster*, AttributeType) {
  if (reactionSkills_.isEmpty()) return false;
  throw Error("not built");
}
void SkillManager::Stop(int, int) { throw Error("not built"); }
void SkillManager::StopAll() {
  skills_.forEach([](const Ref<Skill>& skill) {
    if (skill->isActivated() && !skill->isPassive()) skill->deactivate(true);
  });
}
void SkillManager::addAttackTrigger(Ref<Skill>) { throw Error("not built"); }
void SkillManager::onPreExecuteOperation(const OperationExecution&) { throw Error("not built"); }
void SkillManager::onExecuteOperation(const OperationExecution&, const List<Ref<Monster>>&) {
  throw Error("not built");
}
void SkillManager::onDoExecuteOperation(const OperationExecution&, OperationExecuteFlag, int, Monster&,
                                        OperationResult&) {
  throw Error("not built");
}
void SkillManager::onPostExecuteOperation(const OperationExecution&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
