#include "KelvoBattleLib/battle/skills/SkillManager.h"

#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

bool SkillManager::isProjectileAlive(const Projectile&) const { throw Error("not built"); }
Projectile* SkillManager::findProjectile(int, int, int) const { throw Error("not built"); }
List<Ref<Projectile>> SkillManager::createProjectile(Skill&, const SkillProjectileFireData&, const SkillTarget&, int,
                                                     int) {
  throw Error("not built");
}
void SkillManager::createProjectiles(int, int, const List<Bytes>&) { throw Error("not built"); }
void SkillManager::fireProjectile(int, int) { throw Error("not built"); }
void SkillManager::executeProjectileByServer(int, int, int) { throw Error("not built"); }
void SkillManager::destroyProjectilesUnfired(Skill&, int) { throw Error("not built"); }
void SkillManager::DestroyAllProjectiles() {
  auto destroyed = std::exchange(projectiles_, empty);
  for (auto& projectile : destroyed) body_.events().onProjectileDestroyed(*projectile, false);
}

}  // namespace KelvoBattleLib
