#include "Kelvo/Classes.h"

#include "engine/assets/Asset.h"
#include "Kelvo/effects/EffectAttached.h"
#include "Kelvo/effects/EffectData.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/LineEffectManager.h"
#include "Kelvo/effects/looks/CameraObstacleManager.h"
#include "Kelvo/effects/looks/MoodConfig.h"
#include "Kelvo/effects/looks/RendererEffect.h"
#include "Kelvo/effects/looks/ScreenEffectMgr.h"
#include "Kelvo/effects/looks/ShaderSettings.h"
#include "Kelvo/effects/PoolingEffect.h"
#include "Kelvo/effects/Signals.h"
#include "Kelvo/effects/sound/Soundtrack.h"
#include "Kelvo/effects/sound/UISound.h"

namespace Kelvo {

void addEffectClasses() {
  fileLoaders().set(".look", loadRecordFile<RendererEffect>);
  fileLoaders().set(".effect", loadRecordFile<EffectData>);
  addTimelineClasses({&recordType<CameraShakeClip>(), &recordType<DepthOfFieldClip>(), &recordType<DialogMarker>()});
  addComponentClasses({
      &componentClass<BattleShaderSetting>(),
      &componentClass<Bloom>(),
      &componentClass<BloomCtrlOption>(),
      &componentClass<CameraObstacle>(),
      &componentClass<CameraShakeComponent>(),
      &componentClass<DepthOfFieldComponent>(),
      &componentClass<DialogMarkerReceiver>(),
      &componentClass<IE_DepthBlur>(),
      &componentClass<MaterialSetting>(),
      {&componentClass<MoodConfig>(), "misc/DefaultMood.template"},
      &componentClass<RimLightReceiver>(),
      &componentClass<ScreenEffectEle>(),
      {&componentClass<ScreenEffectUI>(), "Ui/Templates/ScreenEffectUI.template"},
      &componentClass<EffectAttachedAffect>(),
      &componentClass<EffectAttachedMesh>(),
      &componentClass<EffectAttachedSkinnedMesh>(),
      &componentClass<LineEffectManager>(),
      &componentClass<PoolingEffect>(),
      &componentClass<ShakerBehaviour>(),
      &componentClass<Soundtrack>(),
      &componentClass<UISound>(),
  });
}

}  // namespace Kelvo
