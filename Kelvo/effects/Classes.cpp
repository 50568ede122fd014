#include "Kelvo/Classes.h"

#include "engine/assets/Asset.h"
#include "Kelvo/effects/EffectAttached.h"
#include "Kelvo/effects/EffectData.h"
#include "Kelvo/effects/LineEffectManager.h"
#include "Kelvo/effects/MoodConfig.h"
#include "Kelvo/effects/PoolingEffect.h"
#include "Kelvo/effects/Signals.h"
#include "Kelvo/effects/Soundtrack.h"
#include "Kelvo/effects/UISound.h"

namespace Kelvo {

void addEffectClasses() {
  fileLoaders().set(".effect", loadRecordFile<EffectData>);
  addTimelineClasses({&recordType<CameraShakeClip>(), &recordType<DepthOfFieldClip>(), &recordType<DialogMarker>()});
  addComponentClasses({
      &componentClass<CameraShakeComponent>(),
      &componentClass<DepthOfFieldComponent>(),
      &componentClass<DialogMarkerReceiver>(),
      &componentClass<EffectAttachedAffect>(),
      &componentClass<EffectAttachedMesh>(),
      &componentClass<EffectAttachedSkinnedMesh>(),
      &componentClass<LineEffectManager>(),
      {&componentClass<MoodConfig>(), "misc/DefaultMood.template"},
      &componentClass<PoolingEffect>(),
      &componentClass<ShakerBehaviour>(),
      &componentClass<Soundtrack>(),
      &componentClass<UISound>(),
  });
}

}  // namespace Kelvo
