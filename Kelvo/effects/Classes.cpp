#include "Kelvo/Classes.h"

#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/MoodConfig.h"
#include "Kelvo/effects/UISound.h"

namespace Kelvo {

void addEffectClasses() {
  addComponentClasses({
      &componentClass<EffectMgr>(),
      {&componentClass<MoodConfig>(), "misc/DefaultMood.template"},
      &componentClass<UISound>(),
  });
}

}  // namespace Kelvo
