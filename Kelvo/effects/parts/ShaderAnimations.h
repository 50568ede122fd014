#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/Curve.h"
#include "engine/scene/Node.h"
#include "engine/view/Material.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Makes the rim light and the colour of a material pulse.
class RimAlphaPow : public Component {
 public:
  Asset<Material> mtl;
  Curve rimCv, colorCv;                // values during one pulse
  float dimSpeed = 1, colorSpeed = 1;  // pulses per second
  FIELDS(mtl, rimCv, colorCv, dimSpeed, colorSpeed)
  void onFrame() override;
};

// Workbench for shaders: the space key animates one of their properties.
class ShaderAnimation : public Component {
 public:
  Text animableShader, animatedProperty = "";
  Curve curve;
  float durationTime = 2;  // seconds per loop
  FIELDS(animableShader, animatedProperty, curve, durationTime)

  void Play(int loops);  // -1 repeats forever
  void onBegin() override;
  void onFrame() override;

 private:
  Routine run(int loops);
  void setProperty(float value);
  void replaceShaders();
  List<Text> savedShaders_ = empty;
};

}  // namespace Kelvo
