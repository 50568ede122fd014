#include "Kelvo/Classes.h"

#include "Kelvo/effects/parts/CameraHelper.h"
#include "Kelvo/effects/parts/EffectCtrl.h"
#include "Kelvo/effects/parts/EffectParts.h"
#include "Kelvo/effects/parts/Fades.h"
#include "Kelvo/effects/parts/ShaderAnimations.h"
#include "Kelvo/effects/parts/SkillEffectCamera.h"
#include "Kelvo/effects/parts/TextureAnimations.h"
#include "Kelvo/effects/parts/Turning.h"

namespace Kelvo {

void addEffectPartClasses() {
  addComponentClasses({
      &componentClass<AutoRotation>(),
      &componentClass<AutoRotation_p>(),
      &componentClass<BillBoardObject>(),
      &componentClass<Billboard>(),
      &componentClass<ClickEffect>(),
      &componentClass<CrossFadeControl>(),
      &componentClass<DissolveFadeEffect>(),
      &componentClass<EffectCamera>(),
      &componentClass<EffectCtrl>(),
      &componentClass<FishEffectAniCtrl>(),
      &componentClass<LookCamera>(),
      &componentClass<ParticleReset>(),
      &componentClass<ParticleSystemLayoutOrderAutomatic>(),
      &componentClass<RawImageScrollAnimation>(),
      &componentClass<RawImageTileAnimation>(),
      &componentClass<RetainAspectRatioBehaviour>(),
      &componentClass<RimAlphaPow>(),
      &componentClass<SceneOpenEffect>(),
      &componentClass<SelfDestruction>(),
      &componentClass<ShaderAnimation>(),
      &componentClass<SkillEffectCamera>(),
      &componentClass<TextureUVAni>(),
      &componentClass<Texture_Rotation>(),
      &componentClass<UI_ImageObjectAnimation>(),
      &componentClass<UI_ImageTileAnimation>(),
      &componentClass<UVScrollAnimation>(),
      &componentClass<UVScrollAnimation1>(),
      &componentClass<UVScrollAnimation2>(),
      &componentClass<UVTileAnimation>(),
  });
}

}  // namespace Kelvo
