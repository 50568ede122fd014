/*
 * Carries one appearance of an effect through its life. While it waits, update() counts down the
 * delay; then spawn() places the object, starts what is attached to it and plays the sounds. After
 * that, either lifeTime_ runs out or the watcher in autoDestroy_ reports that the particles have
 * ended, and both lead to destroy(). An element whose object fades out isn't dropped yet, so it
 * must still be updated until the object is gone.
 */
#include "Kelvo/effects/EffectElement.h"

#include <algorithm>

#include "engine/play/Particles.h"
#include "engine/play/ShowRandom.h"
#include "engine/view/Camera.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/EffectAttached.h"
#include "Kelvo/effects/EffectAutoDestroy.h"
#include "Kelvo/effects/LineEffect.h"
#include "Kelvo/effects/LockRotate.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/effects/StayOnGround.h"
#include "Kelvo/world/models/Character.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace Kelvo {

// --- spawning

static Vector3 towardsCamera(const Vector3& point, float distance) {
  auto camera = Camera::main();
  if (!camera && BattleCamera::instance) camera = BattleCamera::instance->cam();
  // With the point at the origin, a camera at (0, 0, -10) and a distance of 2, the result is (0,
  // 0, -2). Without a camera the point stays as it is.
  return camera ? point + (camera->node().worldPos() - point).GetNormalized() * distance : point;
}

// The order of these calls matters: it decides whether the parent's scale and rotation are added to those of the data.
void EffectSpawner::Element::place(IEffectHolder& holder) {
  auto& data = this->data();
  auto at = holder.getSpawnArgs(data.GetAttachToLower());
  auto point = at.toWorld(data.pos);
  if (data.moveToCamera) point = towardsCamera(point, holder.radius());
  auto pool = BattleResourcePool::Instance;
  effObj_ = pool ? pool->getAvailableInstance(data, point) : nullptr;
  // Leaves hadObject_ false, so update() doesn't mistake the failure for an object that was
  // released elsewhere.
  if (!effObj_) return MYLOG::ErrorOnce(data.eff.path(), "effect spawn failed");
  hadObject_ = true;

  auto& object = *effObj_;
  auto rot = Quaternion::Euler(data.rot);
  engine::setLayer(object, holder.layer());
  object.setScale(data.scale);
  object.setParent(at.parent.get(), true);
  object.setRot(rot);
  // Set again below the new parent, the scale counts relative to it: a scale of 2 under a parent
  // of scale 3 appears as 6.
  if (data.scaleAppliedByParent) object.setScale(data.scale);

  // Only x of the scale counts for particles. With x = 2 and an effectSize() of 1.5, size is 3, so
  // a start size of 0.5 becomes 1.5.
  float size = data.scale.x * (data.scaleAppliedByChrSize ? holder.effectSize() : 1);
  particles_ = object.getBelow<Particles>(true);
  for (auto& particles : particles_) {
    particles->speed = data.applyTimeScale ? holder.GetTimeRate() : 1;
    particles->startSize *= size;
    particles->startSpeed *= size;
  }

  object.setActive(false);  // removes the particles emitted so far, which have the wrong size
  // An instance from the pool can still carry these from an earlier effect.
  StayOnGround::remove(object);
  LockRotate::remove(object);
  if (at.stayOn || data.ground) StayOnGround::add(object, at.height);
  if (data.lockRotate) LockRotate::add(object, rot);
  // Comes after the placing, which needs the parent.
  if (data.leaveToWorld) object.setParent(nullptr, true);
  object.setActive(true);
}

void EffectSpawner::Element::spawn() {
  auto& data = this->data();
  auto& holder = *request.holder;
  auto& target = request.target;
  // Set before anything that can throw, so that the next update() can't spawn the element a second
  // time.
  spawned_ = true;
  if (!data.eff.isEmpty()) place(holder);
  // The longer time wins: with a lifetime of 0 and a line of 2 seconds, the effect lasts 2 seconds
  // and gets no watcher.
  lifeTime_ = std::max(data.lifetime, data.lineEffectData ? data.lineEffectData.duration : 0);
  if (effObj_ && lifeTime_ <= 0)
    autoDestroy_ =
        EffectAutoDestroy::Init(*effObj_, {.useFadeOut = data.useFadeOut, .fadeOutSeconds = data.fadeOutSeconds});

  if (effObj_) holder.onSpawned(*effObj_);
  // Checked again, in case the holder has destroyed the object in onSpawned().
  if (effObj_) {
    lineEffect_ = LineEffect::create(effObj_->parent(), effObj_->pos(), data.lineEffectData, holder, target);
    if (lineEffect_) lineEffect_->node().setParent(effObj_.get(), true);
    if (auto* body = dynamic_cast<Character*>(&holder)) attachParticles(*effObj_, body->model);
  }
  if (!data.rendererEffect.isEmpty()) {
    rendererEffectOn_ = true;
    holder.playRendererEffect(data.rendererEffect);
  }
  // Effects without an object still get here, and sound from their holder.
  sound(effObj_ ? effObj_->worldPos() : holder.soundPos());
  bool shakes = !data.myChrOnly || request.myChr || (target && target->cameraShakeOn());
  if (data.cameraShakeOn && shakes && BattleCamera::instance) BattleCamera::instance->shake(data.cameraShakes);
}

void EffectSpawner::Element::sound(const Vector3& pos) const {
  auto player = SoundPlayer::Instance;
  if (!player) return;
  auto& data = this->data();
  // The voice option applies to effects with "skill" in their name; others speak whatever it is
  // set to.
  bool speaks =
      data.name.view().find("skill") == std::string_view::npos || OptionManager::options().skillVoice.get() == 1;
  // A hit effect belongs to the victim, and its target is the attacker.
  bool isOwn = request.myChr || (request.target && request.target->myChr());
  if (isOwn && !data.voices.isEmpty() && speaks) player->PlaySkillVoice(Pick(data.voices, showRandom()));
  if (data.sounds.isEmpty()) return;
  auto unit = Pick(data.sounds, showRandom());
  player->PlaySfx3D(unit.sound, pos, 0, false, unit.volume, 1);
}

// --- per-frame update

Live<Node> EffectSpawner::Element::effObj() const {
  // A released object may live on in the pool and serve another effect, so effObj_ alone isn't
  // proof that it still belongs to this one.
  return autoDestroy_ && !autoDestroy_->gameObject() ? nullptr : effObj_;
}

bool EffectSpawner::Element::update(float seconds) {
  auto& holder = request.holder;
  if (isWaiting() && !holder) drop();
  // The delay and the lifetime run at the holder's speed: at a rate of 0.5, a frame of 0.1 seconds
  // counts as 0.05.
  float passed = seconds * (holder ? holder->GetTimeRate() : 1);
  if (isWaiting()) {
    // A negative delay keeps the element waiting until it is dropped. The max() below stops a
    // normal countdown from ending up in that state.
    if (dropped_ || spawnDelay_ < 0) return false;
    spawnDelay_ = std::max(0.f, spawnDelay_ - passed);
    if (!reached(0, spawnDelay_)) return false;
    spawn();
    return true;
  }
  if (lifeTime_ > 0) {
    lifeTime_ -= passed;
    if (reached(0, lifeTime_)) destroy(Stop::Terminate);
  } else if (autoDestroy_ && !autoDestroy_->isAlive()) {
    // May be called again in each frame of a fade-out, which doesn't restart it.
    destroy(Stop::Terminate);
  }
  // Also ends the element: a renderer effect that is still on would keep isAlive() true.
  if (hadObject_ && !effObj()) stopAttachedEffects();  // the object was released elsewhere
  return false;
}

void EffectSpawner::Element::setTimeScale(float scale) {
  if (!data().applyTimeScale || !effObj()) return;
  for (auto& particles : particles_)
    if (particles) particles->speed = scale;
}

// --- ending

bool EffectSpawner::Element::destroy(Stop how) {
  if (how == Stop::Leave && destroying_) return false;
  destroying_ = true;
  auto& data = this->data();
  bool isOver = true, fades = how == Stop::Terminate;
  if (effObj()) {
    // The first stop lets the object remain for a while, detached from its holder. update() then
    // counts lifeTime_ down and calls this with Terminate, which skips this branch. Another Stop
    // before that ends it at once.
    if (!fades && data.postDestroyTime > 0 && lifeTime_ <= 0) {
      lifeTime_ = data.postDestroyTime;
      leaveParent();
      return false;
    }
    if (autoDestroy_ && (fades || data.shouldBeDestroyed)) isOver = autoDestroy_->doDestroyResource({}, !fades);
    // Others are released when their particles end.
    else if (auto pool = BattleResourcePool::Instance; pool && !autoDestroy_)
      pool->poolResource(effObj_);
  }
  // Stays false during a fade-out, but the line and renderer effects end right away.
  dropped_ = isOver;
  stopAttachedEffects();
  return isOver;
}

void EffectSpawner::Element::leaveParent() {
  if (auto object = effObj()) object->setParent(nullptr, true);
}

void EffectSpawner::Element::stopAttachedEffects() {
  // The exchange makes sure that repeated calls stop each of them once.
  if (auto line = std::exchange(lineEffect_, nullptr)) engine::destroy(line->node());
  if (std::exchange(rendererEffectOn_, false) && request.holder)
    request.holder->stopRendererEffect(data().rendererEffect);
}

}  // namespace Kelvo
