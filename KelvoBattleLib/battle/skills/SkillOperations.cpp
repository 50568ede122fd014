#include "KelvoBattleLib/battle/skills/Skill.h"

#include "KelvoBattleLib/battle/skills/OperationResult.h"

namespace KelvoBattleLib {

void Skill::executeOperation(const OperationExecution&, const List<Ref<Monster>>&, const Vector3&) {
  throw Error("not built");
}
Ref<OperationResult> Skill::DoExecuteOperation(const OperationExecution&, OperationExecuteFlag, int, Monster&) {
  throw Error("not built");
}
void Skill::executeOperationByServer(const OperationId&, Monster&, const Ref<OperationResult>&) {
  throw Error("not built");
}
void Skill::onProjectileHit(Monster&, const SkillTarget&, Projectile&) { throw Error("not built"); }
void Skill::onProjectileHit(Monster&, Monster&, Projectile&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
