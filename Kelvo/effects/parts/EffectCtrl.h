#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Turns its node, lets its picture run, or plays it as a sheet.
class EffectCtrl : public Component {
 public:
  float rotationAngle = 0;     // degrees in a second, about its up axis
  bool Loop = false;           // false: until it has turned further than this
  float maxRotationAngle = 0;  // degrees
  bool UseUVAnimation = false, UseSpriteAnimation = false;
  float uvscrollMoveSpeed = 1;  // widths or heights of the picture in a second
  bool uvscrollVertical = true;
  int uvsprite_X = 2, uvsprite_Y = 2;  // columns and rows
  int uvsprite_StartFrame = 0;         // the first picture that it shows
  int uvsprite_EndFrame = 4;           // how many it shows
  int uvsprite_FrameSpeed = 1;         // in a second
  bool uvsprite_Loop = true;
  bool uvsprite_LastFrameView = true;  // false: hides its node after the last one
  FIELDS(rotationAngle, Loop, maxRotationAngle, UseUVAnimation, UseSpriteAnimation, uvscrollMoveSpeed, uvscrollVertical,
         uvsprite_X, uvsprite_Y, uvsprite_StartFrame, uvsprite_EndFrame, uvsprite_FrameSpeed, uvsprite_Loop,
         uvsprite_LastFrameView)

  void resetSpriteAniParam();  // from its first picture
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
