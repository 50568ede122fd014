/*
 * Flies one missile from the current position of a projectile to a combatant. Fire() takes over
 * the projectile's data, effects and shooter and sets both ends of the path before it starts
 * doUpdate(), which pathPos() relies on. The routine then moves the missile each frame by the
 * share of the flight time that has passed.
 */
#include "Kelvo/battle/proxies/MissileProxy.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/ProjectileProxy.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace Kelvo {

void MissileProxy::Fire(const ProjectileProxy& from, Combatant& target) {
  projectile_ = from.projectile();
  effects_ = from.effects();
  shooter_ = from.shooter();
  auto& ext = *projectile_->data().ext_MultiMissile;
  duration_ = ext.arrowDelay;
  elapsed_ = 0;
  groundHeight_ = target.monster()->world().getGroundHeight();
  startPos_ = make<ProjectileProxyPos>(from.currentPos());
  targetPos_ = make<ProjectileProxyPos>(target, ext.hitPosition, Vector3());
  node().setParent(&ProjectileProxy::root(), true);
  faceStart();
  placeAt(from.currentPos());
  fireAngle_ = MersenneTwister().Next(-60.f, 60.f);  // missiles created in the same millisecond get the same angle
  // Ends the routine of an earlier Fire(), as two of them would both advance elapsed_.
  stop(flight_);
  flight_ = start(doUpdate());
}

Vector3 MissileProxy::pathPos(float t) const {
  auto& path = *projectile_->data().ext_MultiMissile->missilePath;
  return path.getPos(*startPos_, *targetPos_, t, fireAngle_, groundHeight_);
}

Routine MissileProxy::doUpdate() {
  while (true) {
    co_await nextFrame();
    float passed = BattleTime::deltaTime();
    // While battle time stands still, the missile keeps its place.
    if (passed == 0) continue;
    elapsed_ += passed;
    // With a duration of 0.5 and 0.2 elapsed, the path is read at 0.4. Without a duration the
    // missile goes straight to 1, which also avoids a division by zero.
    moveTo(getPathPos(duration_ > 0 ? elapsed_ / duration_ : 1));
  }
}

}  // namespace Kelvo
