/*
 * Names the effect components as template arguments of a single addComponents call. It keeps no
 * state of its own. A new component is covered only once it's in this list, and its header has to
 * be included here, since template arguments must be declared.
 */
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

// Sorted by character code, so capitals come first: BillBoardObject precedes Billboard.
void addEffectPartClasses() {
  addComponents<AutoRotation, AutoRotation_p, BillBoardObject, Billboard, ClickEffect, CrossFadeControl,
                DissolveFadeEffect, EffectCamera, EffectCtrl, FishEffectAniCtrl, LookCamera, ParticleReset,
                ParticleSystemLayoutOrderAutomatic, RawImageScrollAnimation, RawImageTileAnimation,
                RetainAspectRatioBehaviour, RimAlphaPow, SceneOpenEffect, SelfDestruction, ShaderAnimation,
                SkillEffectCamera, TextureUVAni, Texture_Rotation, UI_ImageObjectAnimation, UI_ImageTileAnimation,
                UVScrollAnimation, UVScrollAnimation1, UVScrollAnimation2, UVTileAnimation>();
}

}  // namespace Kelvo
