#include "Kelvo/Classes.h"

#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/MoodConfig.h"
#include "Kelvo/effects/Signals.h"
#include "Kelvo/effects/Soundtrack.h"
#include "Kelvo/effects/UISound.h"

namespace Kelvo {

void addEffectClasses() {
  addTimelineClasses({&recordType<CameraShakeClip>(), &recordType<DepthOfFieldClip>(), &recordType<DialogMarker>()});
  addComponentClasses({
      &componentClass<CameraShakeComponent>(),
      &componentClass<DepthOfFieldComponent>(),
      &componentClass<DialogMarkerReceiver>(),
      &componentClass<EffectMgr>(),
      {&componentClass<MoodConfig>(), "misc/DefaultMood.template"},
      &componentClass<ShakerBehaviour>(),
      &componentClass<Soundtrack>(),
      &componentClass<UISound>(),
  });
}

}  // namespace Kelvo
