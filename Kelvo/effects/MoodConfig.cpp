/*
 * Provides the shared mood settings, loaded from a template on demand, and applies their ambient
 * light.
 */
#include "Kelvo/effects/MoodConfig.h"

#include "engine/view/Light.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MoodConfig)

Live<MoodConfig> MoodConfig::instance() {
  // Becomes null when the object is destroyed, so the next call loads the template again, as it
  // does after a failed load.
  static Live<MoodConfig> live;
  if (live) return live;
  if (auto made = ResourceLoadHelper::LoadByPath("misc/DefaultMood.template", true, nullptr)) {
    made->name = "MoodController";
    live = made->get<MoodConfig>();
  }
  return live;
}

void MoodConfig::apply() {
  if (applyAmbient) air.ambient = ambientLight;
}

}  // namespace Kelvo
