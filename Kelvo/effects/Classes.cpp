/*
 * Makes the effect classes known to the engine, so that files, timelines, screens and nodes that
 * refer to them can be loaded; this has to happen before the first of these is loaded.
 */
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
  // The loader is chosen by file extension: skill0_0#hit.effect, for instance, is read as
  // EffectData.
  fileLoaders().set(".look", loadRecordFile<RendererEffect>);
  fileLoaders().set(".effect", loadRecordFile<EffectData>);
  addTimelineClasses({&recordType<CameraShakeClip>(), &recordType<DepthOfFieldClip>(), &recordType<DialogMarker>()});
  // Here the path is a folder shared by the listed screens, whereas addScreenAt() takes the full
  // path of one.
  addScreens<ScreenEffectUI>("ui/templates/");
  addScreenAt<MoodConfig>("misc/DefaultMood");
  addComponents<BattleShaderSetting, Bloom, BloomCtrlOption, CameraObstacle, CameraShakeComponent,
                DepthOfFieldComponent, DialogMarkerReceiver, IE_DepthBlur, MaterialSetting, RimLightReceiver,
                ScreenEffectEle, EffectAttachedAffect, EffectAttachedMesh, EffectAttachedSkinnedMesh, LineEffectManager,
                PoolingEffect, ShakerBehaviour, Soundtrack, UISound>();
}

}  // namespace Kelvo
