/*
 * Drives two transitions for cut-scenes. A timeline signal either starts a routine that moves the
 * dissolve value of the targets in each frame, or sets their start value at once. The cross-fade
 * points two cameras at textures and later takes these away again.
 */
#include "Kelvo/effects/parts/Fades.h"

#include "engine/view/Camera.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(DissolveFadeEffect, CrossFadeControl)

void DissolveFadeEffect::SetDissolved(float val) {
  for (auto& target : dissolveTargets)
    if (target) RendererEffectManager::setMaterialValue(*target, "_Dissolved", val);
}

void DissolveFadeEffect::onMarker(TimelinePlayer&, TimelineMarker& marker) {
  auto* named = dynamic_cast<SignalMarker*>(&marker);
  if (!named) return;
  if (named->signal == "Dissolve_Play") Play();
  if (named->signal == "Dissolve_SetToStart") SetToStart();
}

Routine DissolveFadeEffect::DoPlay(float from, float to, float seconds) {
  for (float elapsed = 0; elapsed < seconds; co_await nextFrame()) {
    // Half a second into a fade from 0 to 1 over 2 seconds gives 0.25.
    elapsed += frameTime.delta;
    SetDissolved(mix(from, to, MathHelper::Clamp01(elapsed / seconds)));
  }
  // Without this, a duration of 0 would skip the loop and set nothing.
  SetDissolved(to);
}

void CrossFadeControl::show(bool on) {
  if (camera_1) camera_1->target = on ? renderTexture_1 : nullptr;
  if (camera_2) camera_2->target = on ? renderTexture_2 : nullptr;
  if (screenObj) screenObj->setActive(on);
}

}  // namespace Kelvo
