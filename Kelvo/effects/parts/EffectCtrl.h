#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Rotates its node, scrolls its texture, or plays the texture as a sprite sheet.
class EffectCtrl : public Component {
 public:
  float rotationAngle = 0;     // degrees per second around the vertical axis
  bool Loop = false;           // false stops after maxRotationAngle
  float maxRotationAngle = 0;  // degrees
  bool UseUVAnimation = false, UseSpriteAnimation = false;
  float uvscrollMoveSpeed = 1;  // texture widths or heights per second
  bool uvscrollVertical = true;
  int uvsprite_X = 2, uvsprite_Y = 2;  // columns and rows
  int uvsprite_StartFrame = 0;         // index of the first sprite
  int uvsprite_EndFrame = 4;           // number of sprites, not an index
  int uvsprite_FrameSpeed = 1;         // sprites per second
  bool uvsprite_Loop = true;
  bool uvsprite_LastFrameView = true;  // false deactivates the node after the last sprite
  FIELDS(rotationAngle, Loop, maxRotationAngle, UseUVAnimation, UseSpriteAnimation, uvscrollMoveSpeed, uvscrollVertical,
         uvsprite_X, uvsprite_Y, uvsprite_StartFrame, uvsprite_EndFrame, uvsprite_FrameSpeed, uvsprite_Loop,
         uvsprite_LastFrameView)

  void resetSpriteAniParam();  // restarts from the first sprite
  void setUVSprite(int frameCount) const;
  void onBegin() override;
  void onFrame() override;

 private:
  void turn();
  void scroll();
  void nextSprite();
  float frameTimeOf() const { return 1 / float(uvsprite_FrameSpeed); }

  float rotAngleTotal_ = 0;
  bool activateRot_ = true, stopUVSpriteWorking_ = false;
  float uvscrollOffset_ = 0;
  int curFrame_ = 0;
  float remainFrameTime_ = 0;
};

}  // namespace Kelvo
