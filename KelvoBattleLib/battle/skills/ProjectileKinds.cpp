#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"

namespace KelvoBattleLib {

Ref<Projectile> ProjectileTable::create(const ProjectileData&, Monster&, Skill&, const SkillProjectileFireData&) {
  throw Error("not built");
}

}  // namespace KelvoBattleLib
