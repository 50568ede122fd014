/*
 * Releases an effect object once its particles have ended: back to the pool, destroyed or just
 * deactivated. The module steps its watchers each frame. A watcher waits for the particles, then
 * counts down a fade-out if one is possible, and both paths end in onDestroyResource(). That
 * clears gameObject_, which tells step() that nothing is left to do.
 */
#include "Kelvo/effects/EffectAutoDestroy.h"

#include <algorithm>

#include "engine/play/Particles.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Ref<EffectAutoDestroy> EffectAutoDestroy::Init(Node& obj, const Options& options) {
  auto module = EffectAutoDestroyModule::Instance;
  return module ? module->Alloc(obj, options) : make<EffectAutoDestroy>(obj, options);
}

EffectAutoDestroy::EffectAutoDestroy(Node& obj, const Options& options) : options_(options), gameObject_(obj) {
  auto all = obj.getBelow<Particles>(true);
  if (!all.empty()) {
    // isAlive() looks at these alone, while a fade-out reaches the renderers of all particles
    // found below the object.
    particles_ = all.front()->node().getBelow<Particles>(true);
    if (all.front()->node().name == "Ptcls") all.front()->loop = false;  // lets the effect end
  }
  for (auto& particles : all)
    if (auto renderer = particles->node().get<ParticleRenderer>()) particleSystemRenderers_.push_back(renderer);
}

bool EffectAutoDestroy::isAlive() const {
  // Without particles the result is false, so the first step() already releases the object or
  // starts its fade-out.
  return std::ranges::any_of(particles_, [](auto& one) {
    if (!one) return false;
    bool resumes =
        one->loop && !one->isActiveAndEnabled();  // an inactive loop continues when its holder is visible again
    return one->isEmitting() || !one->particles().empty() || resumes;
  });
}

bool EffectAutoDestroy::canFade() const {
  auto module = EffectAutoDestroyModule::Instance;
  // Without the module's steps a fade-out would start but never finish, so such a watcher releases
  // its object at once.
  return FadeOutSeconds() > 0 && gameObject_->activeInScene() && module && module->steps(*this);
}

bool EffectAutoDestroy::doDestroyResource(Callback<bool> onDestroy, bool now) {
  if (gameObject_ && !now && canFade()) {
    if (onDestroy) waiting_.push_back(std::move(onDestroy));
    // Later calls add their callback but don't restart a running fade-out.
    if (fadeOutLeftTime_ < 0) {
      fadeOutLeftTime_ = options_.fadeOutSeconds;
      fadeStart_.set();
    }
    return false;
  }
  onDestroyResource(true);
  if (onDestroy) onDestroy(false);
  return true;
}

bool EffectAutoDestroy::step() {
  if (!gameObject_) return false;
  // The frame that starts the fade-out doesn't count. With 0.5 seconds and frames of 0.125, the
  // steps after it apply 1, 0.75, 0.5 and 0.25, and the fourth releases the object.
  if (fadeOutLeftTime_ >= 0) return fadeStart_.isNow() || !fadeOut(frameTime.delta);
  return isAlive() || !doDestroyResource();
}

bool EffectAutoDestroy::fadeOut(float seconds) {
  applyMaterialValue(fadeOutLeftTime_ / options_.fadeOutSeconds);
  fadeOutLeftTime_ -= seconds;
  if (!reached(0, fadeOutLeftTime_)) return false;
  onDestroyResource(true);
  return true;
}

void EffectAutoDestroy::applyMaterialValue(float value) {
  for (auto& renderer : particleSystemRenderers_)
    if (auto material = renderer ? renderer->ownMaterial() : nullptr) material->set("_FadeOut", value);
}

void EffectAutoDestroy::onDestroyResource(bool async) {
  // Cleared first, so that a call made from one of the callbacks finds nothing left to release.
  auto object = std::exchange(gameObject_, nullptr);
  if (!object) return;
  if (std::exchange(fadeOutLeftTime_, INIT_FADEOUT_LEFTTIME) >= 0) applyMaterialValue(1);  // resets it for reuse
  auto pool = BattleResourcePool::Instance;
  if (options_.battleResrcPool && pool)
    pool->poolResource(object);
  else if (options_.battleResrcPool || options_.shouldDestroy)
    destroy(*object);
  else
    object->setActive(false);
  for (auto& onDestroy : std::exchange(waiting_, {})) onDestroy(async);
}

Ref<EffectAutoDestroy> EffectAutoDestroyModule::Alloc(Node& obj, const EffectAutoDestroy::Options& options) {
  return containers_.add(make<EffectAutoDestroy>(obj, options));
}

bool EffectAutoDestroyModule::steps(const EffectAutoDestroy& watcher) const {
  return containers_.any([&](auto& one) { return one.get() == &watcher; });
}

void EffectAutoDestroyModule::onFrame() {
  for (int i = 0; i < containers_.size();) {
    auto watcher = containers_[i];
    bool isRunning = false;
    try {
      isRunning = watcher->step();
    } catch (...) {
      Logger::exception();
    }
    // After a removal, i already stands at the next watcher. One that threw is removed too, since
    // isRunning stayed false.
    if (isRunning)
      ++i;
    else
      containers_.remove(watcher);
  }
}

}  // namespace Kelvo
