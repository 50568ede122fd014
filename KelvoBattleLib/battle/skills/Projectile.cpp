#include "KelvoBattleLib/battle/skills/Projectile.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

Projectile::Projectile(const ProjectileData& data, Monster& shooter, Skill& skill,
                       const SkillProjectileFireData& fireData)
    : skill_(&skill), data_(data), fireData_(fireData), shooter_(shooter.getLink()), world_(shooter.world().link()) {}

Skill& Projectile::skill() const { return *skill_; }

void Projectile::init(const SkillTarget&, int, int, float) { throw Error("not built"); }
void Projectile::Fire() { throw Error("not built"); }
void Projectile::advance(float) { throw Error("not built"); }
const MovePath& Projectile::getMovePath() const { throw Error("not built"); }
Text Projectile::getFirePos() const { throw Error("not built"); }
std::optional<Vec3> Projectile::getFireOffset() const { throw Error("not built"); }
std::optional<Vec3> Projectile::getAttachRot() const { throw Error("not built"); }
Vector3 Projectile::getStartPosition() const { throw Error("not built"); }
Vector3 Projectile::getTargetPosition() const { throw Error("not built"); }
Vector3 Projectile::getPathPos(float) const { throw Error("not built"); }
void Projectile::sync(ISynchronizer&) { throw Error("not built"); }
Bytes Projectile::Write() { throw Error("not built"); }
bool Projectile::Read(const Bytes&) { throw Error("not built"); }
Ref<RelativePos> Projectile::initStart() { throw Error("not built"); }
Ref<RelativePos> Projectile::initTarget() { throw Error("not built"); }
Vector3 Projectile::initMoveDir() { throw Error("not built"); }
bool Projectile::move(float) { throw Error("not built"); }
BattleWorld& Projectile::world() const { throw Error("not built"); }
bool Projectile::between(const Vector3&, const Vector3&, const Vector3&, const Vector3&, float) {
  throw Error("not built");
}
bool Projectile::betweenAngle(float, float, const Vector3&, const Vector3&, const Vector3&) {
  throw Error("not built");
}

}  // namespace KelvoBattleLib
