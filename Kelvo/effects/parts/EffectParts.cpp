/*
 * Plays, restarts and ends effects, largely by switching nodes on and off. Camera flights run as a
 * routine that lasts as long as their animation. The particle components search the nodes below
 * their own, and the remaining ones count down a lifetime or centre the parts of an effect.
 */
#include "Kelvo/effects/parts/EffectParts.h"

#include <algorithm>

#include "engine/play/AnimationPlayer.h"
#include "engine/play/Particles.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EffectCamera, ParticleReset, ParticleSystemLayoutOrderAutomatic, SelfDestruction, SceneOpenEffect)

// --- cameras

void EffectCamera::onBegin() {
  // A flight may have been started before this runs, and its camera must stay on.
  for (auto& camera : {opening, victory, defeat})
    if (camera && camera != playing_) camera->node().setActive(false);
}

Routine EffectCamera::Play(Live<Camera> cam, bool inactiveAfter) {
  if (!cam) co_return;
  playing_ = cam;
  auto flight = cam->node().get<AnimationPlayer>();
  // Without a player on the camera's node, the first one below this component's node is used, even
  // an inactive one.
  if (auto below = node().getBelow<AnimationPlayer>(true); !flight && !below.empty()) flight = below.front();
  if (!flight) co_return;
  // The calls below need a name, so a player without a chosen clip takes its first state.
  if (flight->clip.isEmpty() && !flight->states().isEmpty()) flight->clip = flight->states().first()->name;
  auto state = flight->state(flight->clip);
  if (!state) co_return;
  cam->node().setActive(true);
  flight->play(flight->clip);
  co_await seconds(state->length());
  // The camera may have been destroyed during the wait.
  if (inactiveAfter && cam) cam->node().setActive(false);
  playing_ = nullptr;
}

// --- particles

void ParticleReset::Reset() {
  for (auto& particles : node().getBelow<Particles>(includeInActive)) {
    if (includeInActive) particles->node().setActive(true);
    particles->play();
  }
}

void ParticleReset::Stop() {
  for (auto& particles : node().getBelow<Particles>(includeInActive)) {
    if (includeInActive) particles->node().setActive(false);
    particles->stop();
  }
}

void ParticleReset::onEnable() {
  if (resetOnAwake) Reset();
}

void ParticleSystemLayoutOrderAutomatic::onWake() {
  auto parent = node().parent();
  auto canvas = parent ? parent->getAbove<Canvas>() : nullptr;
  if (!canvas) return;
  // The canvas order is read only on waking, so later changes to it aren't followed.
  for (auto& renderer : node().getBelow<ParticleRenderer>(true))
    renderer->order = canvas->order + canvasByOrderInLayoutValue;
}

void ClickEffect::onBegin() {
  // Must come before the deactivation, since `false` leaves out inactive nodes.
  particles_ = node().getBelow<Particles>(false);
  node().setActive(false);
}

void ClickEffect::Play(const Vector3& point) {
  node().setActive(true);
  node().setWorldPos(point);
  for (auto& one : particles_) {
    if (!one) continue;
    one->stop();
    one->play();
  }
}

void ClickEffect::onFrame() {
  // Also true for an empty list, so without particles the node is switched off again in the next
  // frame.
  if (std::ranges::none_of(particles_, [](auto& one) { return one && one->isPlaying(); })) node().setActive(false);
}

// --- others

void SelfDestruction::onFrame() {
  // Counts down the field itself, so the default of 0 destroys the node on its first frame.
  if ((TimeToLive -= frameTime.delta) <= 0) destroy(node());
}

void SceneOpenEffect::onEnable() {
  if (autoPlay) Play(StateType::Open);
}

void SceneOpenEffect::Play(StateType) {
  if (!effect) return;
  effect->setActive(true);
  for (auto* child : effect->children()) child->setPos({});
}

}  // namespace Kelvo
