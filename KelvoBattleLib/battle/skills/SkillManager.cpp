#include "KelvoBattleLib/battle/skills/SkillManager.h"

namespace KelvoBattleLib {

void SkillManager::resetInfo(const List<Ref<MonsterSkillInfo>>&) { throw Error("not built"); }
void SkillManager::update(float, float) { throw Error("not built"); }
void SkillManager::sync(ISynchronizer&) { throw Error("not built"); }
Skill* SkillManager::findSkill(int) const { throw Error("not built"); }
Skill* SkillManager::getDefaultSkill(int) const { throw Error("not built"); }
void SkillManager::executeSkill(Skill&, const SkillTarget&, int) { throw Error("not built"); }
void SkillManager::activate(Skill&, const SkillTarget&, int) { throw Error("not built"); }
void SkillManager::activatePassive(Skill&, const SkillTarget&, int) { throw Error("not built"); }
void SkillManager::executePassive(Skill&, const SkillTarget&, int, Monster*) { throw Error("not built"); }
void SkillManager::executeStaticPassiveSkill() { throw Error("not built"); }
void SkillManager::deactivateStaticPassiveSkill() { throw Error("not built"); }
bool SkillManager::selectAndExecuteReactionSkill(MonsterSkillTriggerType, Monster*, AttributeType) {
  throw Error("not built");
}
void SkillManager::Stop(int, int) { throw Error("not built"); }
void SkillManager::StopAll() { throw Error("not built"); }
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
