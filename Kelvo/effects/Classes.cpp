#include "Kelvo/Classes.h"

#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/MoodConfig.h"

namespace Kelvo {

void addEffectClasses() {
  addComponentClasses({
      &componentClass<EffectMgr>(),
      {&componentClass<MoodConfig>(), "misc/DefaultMood.template"},
  });
}

}  // namespace Kelvo
