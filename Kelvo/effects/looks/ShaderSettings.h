#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

// Values for shaders and for the pictures of cameras, as scenes and models carry them.
namespace Kelvo {

// Values for all materials of a battle, also while somebody edits them.
class BattleShaderSetting : public Component {
 public:
  Colour AttenRate{1, 0, 0, 1}, ColorMat0{109 / 255.f, 52 / 255.f, 50 / 255.f, 1};
  float FinalRate = 0, AttenRateMax = 1, AttenRateMin = 0;
  FIELDS(AttenRate, ColorMat0, FinalRate, AttenRateMax, AttenRateMin)
  void Apply() const;
  void onWake() override { Apply(); }
  void onFrame() override { Apply(); }
};

class MaterialSetting : public Component {
 public:
  Colour Out_Glow, In_Glow;
  FIELDS(Out_Glow, In_Glow)
  void Apply() const;
  void onBegin() override { Apply(); }
};

// On a camera: bright things glow in its picture. As with the blur, it only tells who paints.
class Bloom : public Component {};

// Lets the screens glow while it is on, at the highest quality alone.
class BloomCtrlOption : public Component {
 public:
  void onEnable() override;
  void onDisable() override { show(false); }

 private:
  static void show(bool glows);
};

// Blur on a camera for what lies further away.
class IE_DepthBlur : public Component {
 public:
  float DepthFade = 0;
  FIELDS(DepthFade)
};

}  // namespace Kelvo
