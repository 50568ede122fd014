#pragma once
#include "engine/view/Colour.h"
#include "engine/view/ImageEffect.h"
#include "Kelvo/Base.h"

// Components with values for shaders, and image effects of cameras.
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

// Lets bright parts of the image glow.
class Bloom : public ImageEffect {
 public:
  Blur blur() const override { return {.size = 0.02f, .base = 0.7f, .threshold = 0.7f}; }
};

// Enables bloom at the highest graphics quality: for the UI camera, or for the battle camera if the UI has none.
class BloomCtrlOption : public Component {
 public:
  void onFrame() override;  // the player may change the quality at any time
  void onDisable() override { show(false); }

 private:
  static void show(bool glows);
};

// Blurs distant objects.
class IE_DepthBlur : public ImageEffect {
 public:
  float DepthFade = 0;  // increase of the blur per metre from the camera, up to 1
  FIELDS(DepthFade)
  Blur blur() const override { return {.size = 0.01f, .base = 0, .slope = DepthFade}; }
};

class FullScreenBlur : public ImageEffect {
 public:
  Blur blur() const override { return {.size = 0.01f}; }
};

}  // namespace Kelvo
