#include "KelvoBattleLib/battle/BattleWorldEvents.h"

namespace KelvoBattleLib {

struct BattleWorldEvents::Callbacks : Object {};

Subscription BattleWorldEvents::addEventCallback(IWorldEventCallback&) { throw Error("not built"); }
void BattleWorldEvents::onMonsterWarp(Monster&, const WarpInfo&) { throw Error("not built"); }
void BattleWorldEvents::onMonsterDie(Monster&, const DamageInfo&, Monster*) { throw Error("not built"); }
void BattleWorldEvents::onMonsterRevive(Monster&) { throw Error("not built"); }
void BattleWorldEvents::onMonsterStateAdd(Monster&, MonsterState&) { throw Error("not built"); }
void BattleWorldEvents::onMonsterStateRemove(Monster&, const List<Ref<MonsterState>>&) { throw Error("not built"); }
void BattleWorldEvents::onProjectileCreated(Projectile&) { throw Error("not built"); }
void BattleWorldEvents::onProjectileDestroyed(Projectile&, bool) { throw Error("not built"); }
void BattleWorldEvents::onProjectileFired(Projectile&) { throw Error("not built"); }
void BattleWorldEvents::onProjectileEvent(Projectile&, std::string_view, const SkillTarget&) {
  throw Error("not built");
}
void BattleWorldEvents::onExecuteOperationByProjectile(const OperationExecution&, Projectile&) {
  throw Error("not built");
}
void BattleWorldEvents::onExecuteOperation(const OperationExecution&, const List<Ref<Monster>>&, const Vector3&) {
  throw Error("not built");
}
void BattleWorldEvents::onExecuteOperationEffectToTarget(const OperationExecution&, Monster&) {
  throw Error("not built");
}
void BattleWorldEvents::onExecuteOperationProcToTarget(const OperationExecution&, Monster&, const OperationResult&) {
  throw Error("not built");
}
void BattleWorldEvents::onGetSkillTargetMobs(Monster&, Skill&, const SkillTarget&, int, const List<Ref<Monster>>&) {
  throw Error("not built");
}
void BattleWorldEvents::onError(Entity&, const Error&, std::string_view) { throw Error("not built"); }

}  // namespace KelvoBattleLib
