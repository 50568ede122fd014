#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/Curve.h"
#include "engine/scene/Node.h"
#include "engine/view/Material.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Lets a material's rim and colour pulse.
class RimAlphaPow : public Component {
 public:
  Asset<Material> mtl;
  Curve rimCv, colorCv;                // over one pulse
  float dimSpeed = 1, colorSpeed = 1;  // pulses in a second
  FIELDS(mtl, rimCv, colorCv, dimSpeed, colorSpeed)
  void onFrame() override;
};

// Workbench for a shader: the space key lets one of its values run.
class ShaderAnimation : public Component {
 public:
  Text animableShader, animatedProperty = "";
  Curve curve;
  float durationTime = 2;  // seconds of one run
  FIELDS(animableShader, animatedProperty, curve, durationTime)

  void Play(int loops);  // -1 for ever
  void onBegin() override;
  void onFrame() override;

 private:
  Routine run(int loops);
  void setProperty(float value);
  void replaceShaders();
  List<Text> savedShaders_ = empty;
};

}  // namespace Kelvo
