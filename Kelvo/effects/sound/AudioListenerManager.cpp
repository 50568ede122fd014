/*
 * Creates the node with the sound listener and moves it to the main target of the battle camera
 * about ten times per second.
 */
#include "Kelvo/effects/sound/AudioListenerManager.h"

#include "engine/play/Sound.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/scene/BattleCamera.h"

namespace Kelvo {

Routine AudioListenerManager::Init() {
  auto& ear = create("WorldEar", &node());
  ear.add<SoundListener>();
  mainlistener = ear;
  co_return;
}

void AudioListenerManager::onLateFrame() {
  if (!BattleCamera::instance) return;
  checkTime_ -= frameTime.delta;
  if (checkTime_ >= 0) return;
  // Adding the interval instead of resetting the timer keeps the average rate steady.
  checkTime_ += 0.1f;
  if (auto target = BattleCamera::instance->mainTarget()) mainlistener->setPos(target->node().pos());
}

}  // namespace Kelvo
