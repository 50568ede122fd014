/*
 * Changes a node and its texture each frame by up to three independent effects. Turning runs from
 * the start until its limit, or endlessly with Loop, while scrolling and sprites need their flags.
 * Sprites are counted from 0, and the start index is added only when one is shown.
 */
#include "Kelvo/effects/parts/EffectCtrl.h"

#include "engine/view/Renderer.h"
#include "Kelvo/effects/parts/TextureAnimations.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EffectCtrl)

void EffectCtrl::onBegin() {
  if (UseSpriteAnimation) resetSpriteAniParam();
}

void EffectCtrl::resetSpriteAniParam() {
  node().setActive(true);
  stopUVSpriteWorking_ = false;
  curFrame_ = 0;
  remainFrameTime_ = frameTimeOf();
  setUVSprite(0);
}

void EffectCtrl::setUVSprite(int frameCount) const {
  showPart(node(), Material::mainPicture, cellOfSheet(frameCount + uvsprite_StartFrame, uvsprite_X, uvsprite_Y));
}

void EffectCtrl::onFrame() {
  if (activateRot_) turn();
  if (UseUVAnimation) scroll();
  if (UseSpriteAnimation && !stopUVSpriteWorking_) nextSprite();
}

void EffectCtrl::turn() {
  float step = rotationAngle * frameTime.delta;
  rotAngleTotal_ += step;
  // The limit is checked after the step is added, and that step is still applied: 90 per frame
  // with a limit of 180 ends at 270.
  activateRot_ = Loop || rotAngleTotal_ <= maxRotationAngle;
  node().setRot(node().rot() * Quaternion::AngleAxis(step, Vector3::up));
}

void EffectCtrl::scroll() {
  uvscrollOffset_ += uvscrollMoveSpeed * frameTime.delta;
  if (uvscrollOffset_ > 1) uvscrollOffset_ -= 1;
  auto renderer = node().get<Renderer>();
  if (auto material = renderer ? renderer->ownMaterial() : nullptr)
    setOffset(*material, Material::mainPicture,
              uvscrollVertical ? Vector2{0, uvscrollOffset_} : Vector2{uvscrollOffset_, 0});
}

void EffectCtrl::nextSprite() {
  if ((remainFrameTime_ -= frameTime.delta) <= 0) {
    // Adding instead of assigning carries over the time by which this frame was late.
    remainFrameTime_ += frameTimeOf();
    if (++curFrame_ >= uvsprite_EndFrame) {
      if (!uvsprite_Loop) {
        stopUVSpriteWorking_ = true;
        if (!uvsprite_LastFrameView) node().setActive(false);
        // curFrame_ is now one past the last sprite, so it mustn't be shown.
        return;
      }
      curFrame_ = 0;
    }
  }
  setUVSprite(curFrame_);
}

}  // namespace Kelvo
