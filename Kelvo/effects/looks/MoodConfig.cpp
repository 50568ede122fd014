/*
 * Applies a field's ambient light and rim colours. `apply` refreshes the active receivers only if
 * the colours have changed; the others fetch theirs when they are enabled. A receiver asks the
 * shared mood for the colour of its type and sets it on the materials of its skinned meshes.
 */
#include "Kelvo/effects/looks/MoodConfig.h"

#include "engine/view/Light.h"
#include "engine/view/Renderer.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MoodConfig, RimLightReceiver)

Live<MoodConfig> MoodConfig::instance() {
  static Live<MoodConfig> live;
  if (live) return live;
  // Runs again if the last mood is gone or could not be loaded, so callers must expect null.
  if (auto made = ResourceLoadHelper::LoadByPath("misc/DefaultMood.template", true, nullptr)) {
    made->name = "MoodController";
    live = made->get<MoodConfig>();
  }
  return live;
}

void MoodConfig::apply() {
  if (applyAmbient) environment.ambient = ambientLight;
  if (curRimColors_ == rimColors) return;
  curRimColors_ = rimColors;
  for (auto* receiver : RimLightReceiver::all())
    if (receiver->isActiveAndEnabled()) receiver->refresh();
}

// With three colours, type 5 gets the first one; with none, it gets opaque black.
Colour MoodConfig::getRimColor(int type) const { return rimColors.get(type, rimColors.get(0, {0, 0, 0, 1})); }

void RimLightReceiver::setType(int type) {
  if (std::exchange(type_, type) != type) refresh();
}

void RimLightReceiver::refresh() {
  if (auto mood = MoodConfig::instance()) setColor(mood->getRimColor(type_));
}

void RimLightReceiver::setColor(const Colour& color) {
  for (auto& skin : node().getBelow<SkinnedMeshRenderer>(true))
    for (auto& material : skin->ownMaterials())
      if (material) material->set("_RimColor", color);
}

}  // namespace Kelvo
