#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

// Components with values for shaders and for the post-processing of cameras.
namespace Kelvo {

// Gives the shadows of a battle a colour. Applied each frame, so that edits are visible immediately.
class BattleShaderSetting : public Component {
 public:
  Colour AttenRate{1, 0, 0, 1};  // weights of red, green and blue in the brightness of a surface
  Colour ColorMat0{109 / 255.f, 52 / 255.f, 50 / 255.f, 1};
  float FinalRate = 0;                       // how much of ColorMat0 black surfaces take on
  float AttenRateMax = 1, AttenRateMin = 0;  // limits of the brightness; surfaces with 1 keep their colour
  FIELDS(AttenRate, ColorMat0, FinalRate, AttenRateMax, AttenRateMin)
  void Apply() const;
  void onWake() override { Apply(); }
  void onFrame() override { Apply(); }
  void onDisable() override;
};

// Light that a material adds to its surface: facing the camera, and at its outline. White adds nothing. Their alpha
// multiplies the opacity there.
class MaterialSetting : public Component {
 public:
  Colour Out_Glow, In_Glow;
  FIELDS(Out_Glow, In_Glow)
  void Apply() const;
  void onBegin() override { Apply(); }
};

// Enables bloom for its camera. Like IE_DepthBlur, it is only a setting for the renderer.
class Bloom : public Component {};

// Enables bloom for the UI camera while it is active, but only at the highest graphics quality.
class BloomCtrlOption : public Component {
 public:
  void onEnable() override;
  void onDisable() override { show(false); }

 private:
  static void show(bool glows);
};

// Blurs distant objects in the image of its camera.
class IE_DepthBlur : public Component {
 public:
  float DepthFade = 0;
  FIELDS(DepthFade)
};

}  // namespace Kelvo
