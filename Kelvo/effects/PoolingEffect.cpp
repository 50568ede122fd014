/*
 * Runs one use of a pooled effect: startEffect() plays it, waitForEnd() counts its lifetime, and
 * stopEffect() returns the node to the pool.
 */
#include "Kelvo/effects/PoolingEffect.h"

#include "engine/play/Particles.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PoolingEffect)

void PoolingEffect::startEffect() {
  if (auto particles = node().get<Particles>()) particles->play();
  if (lifeTime > 0) start(waitForEnd());
  // A reused instance may still have the scale of its last use.
  setTimeScale(1);
}

void PoolingEffect::stopEffect() {
  if (BattleResourcePool::Instance) BattleResourcePool::Instance->poolResource(node());
}

Routine PoolingEffect::waitForEnd() {
  // Elapsed time is scaled, so a lifeTime of 2 at scale 0.5 takes 4 seconds.
  for (float elapsed = 0; !reached(elapsed, lifeTime); elapsed += frameTime.delta * timeScale_) co_await nextFrame();
  if (auto particles = node().get<Particles>()) {
    particles->stop();
    particles->clear();
  }
  stopEffect();
}

void PoolingEffect::setTimeScale(float scale) {
  timeScale_ = scale;
  for (auto& particles : node().getBelow<Particles>(true)) particles->speed = scale;
}

// Effects that start later begin at scale 1 again.
void PoolingEffect::changeTimeScale(float scale) {
  for (auto* effect : all())
    if (effect->isActiveAndEnabled()) effect->setTimeScale(scale);
}

}  // namespace Kelvo
