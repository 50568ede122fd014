/*
 * Moves a node along a path and turns it towards its flight, while serving as the holder to which
 * further effects attach. A subclass such as MissileProxy sets both ends of the path, calls
 * placeAt() for the start and moveTo() for each later step. destroy() ends the flight, and
 * onDestroy() releases the renderer effects when the node goes.
 */
#include "Kelvo/battle/proxies/FlyingEffect.h"

#include "engine/view/Renderer.h"
#include "Kelvo/effects/EffectMgr.h"
#include "Kelvo/effects/EffectTable.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FlyingEffect)

// --- ShotEffects

bool ShotEffects::needsStandIn() const {
  if (EffectSpawner::disableEffect || EffectSpawner::effectSkip(starterId, isMine)) return false;
  auto table = EffectTable::instance;
  // A single key with data is enough to do without the placeholder. While there is no table, no
  // key can be found and the result is true.
  for (auto* key : {"proxy", "trail", "sub", "sub1", "sub2"})
    if (table && table->findEffectData(EffectId(path, key))) return false;
  return true;
}

int ShotEffects::spawn(const char* key, Live<IEffectHolder> holder) const {
  auto effects = EffectMgr::instance();
  return effects ? effects->SpawnEffect(EffectId(path, key), holder, nullptr, starterId, isMine) : -1;
}

void ShotEffects::explode(const Vector3& pos) const {
  if (auto effects = EffectMgr::instance())
    effects->SpawnEffect(EffectId(path, "explosion"), pos, shooter, starterId, isMine);
}

// --- movement

void FlyingEffect::placeAt(const Vector3& pos) {
  // Resetting both positions makes the next moveTo() measure its way from here, so the jump to the
  // start isn't taken for flight.
  currentPos_ = lastDirUpdatePos_ = pos;
  node().setWorldPos(pos);
}

void FlyingEffect::faceStart() {
  if (!lockRotate && moveDir_ != Vector3::zero)
    node().setWorldRot(Quaternion::LookRotation(moveDir_));
  else if (shooter_)
    node().setWorldRot(shooter_->rotation());
}

void FlyingEffect::moveTo(const Vector3& pos) {
  currentPos_ = pos;
  node().setWorldPos(pos);
  auto way = pos - lastDirUpdatePos_;
  // Small steps add up until the node is more than about 0.32 away from the last turning point,
  // which keeps the direction steady. With steps of 0.1 the squares are 0.01, 0.04, 0.09 and 0.16,
  // so the fourth step turns it.
  if (lockRotate || way.sqrMagnitude() <= 0.1f) return;
  moveDir_ = way.GetNormalized();
  node().setWorldRot(Quaternion::LookRotation(moveDir_));
  lastDirUpdatePos_ = pos;
}

void FlyingEffect::destroy(bool hit) {
  // The flag is set before anything else, so a second call does nothing, even one made from
  // endSubEffects().
  if (std::exchange(destroyed_, true)) return;
  // Must precede the destruction, since hitPos() reads the node by default.
  if (hit) effects_.explode(hitPos());
  endSubEffects();
  engine::destroy(node());
}

void FlyingEffect::onDestroy() {
  if (auto effects = std::exchange(rendererEffects_, nullptr)) effects->Destroy();
}

// --- IEffectHolder

EffectPlace FlyingEffect::getSpawnArgs(const Text& attachto) const { return placeAtPoint(attachto, node()); }

void FlyingEffect::playRendererEffect(const Text& name) {
  auto manager = RendererEffectManager::Instance;
  if (!manager) return;
  // The group is made on first use and then shared by all names. It covers the renderers that
  // exist at that moment.
  if (!rendererEffects_) {
    List<Live<Renderer>> renderers = empty;
    for (auto& renderer : node().getBelow<Renderer>(true)) renderers.add(renderer);
    rendererEffects_ = manager->CreateGroup(renderers);
  }
  manager->play(rendererEffects_, name, {});
}

void FlyingEffect::stopRendererEffect(const Text& name) {
  if (rendererEffects_ && RendererEffectManager::Instance)
    RendererEffectManager::Instance->stop(rendererEffects_, name, {});
}

}  // namespace Kelvo
