#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/Curve.h"
#include "engine/view/Material.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Change of a model's look for a while: values of its materials over time, or another material. Each is a file of
// data/RendererEffects, by whose name it is played.
struct RendererEffect : Record {
  // Whether it shows the model's own materials, copies of its material instead, or these on top.
  ENUM(MaterialMode, UnUse, Change, Add);
  struct MaterialInfo {
    MaterialMode materialMode{};
    Asset<Material> targetMat;
    bool useOrgMainTexture = true;  // each copy takes the picture of the material whose place it fills
    FIELDS(materialMode, targetMat, useOrgMainTexture)
  };
  // The curve leads from the first value to the second, over `time` seconds.
  struct PropAnimation {
    Text propName;
    float value0 = 0, value1 = 1;
    float time = 1;
    Curve curve = Curve::line(0, 0, 1, 1);
    FIELDS(propName, value0, value1, time, curve)
  };
  struct ColorAnimation {
    Text propName;
    Colour color0, color1;
    float time = 1;
    Curve curve = Curve::line(0, 0, 1, 1);
    FIELDS(propName, color0, color1, time, curve)
  };

  Text name = "";
  MaterialInfo materialInfo;
  List<PropAnimation> anims = empty;
  List<ColorAnimation> colors = empty;
  EaseValue::Style style{};  // all but Once last until they are stopped
  int32_t priority = 0;      // the higher one shows; of equals the later one
  FIELDS(materialInfo, anims, colors, style, priority)

  float duration() const;  // of the longest animation
  bool isDone(float elapsed) const { return style == EaseValue::Style::Once && elapsed >= duration(); }
  // All values after so many seconds: visit(name, value).
  void eachValue(float time, const std::function<void(const Text&, const Material::Value&)>& visit) const;
  void setValue(float time, const List<Ref<Material>>& materials) const;
};

// Whether shaders read it: because the material holds it, or because all do.
bool hasProperty(const Material& material, std::string_view name);

}  // namespace Kelvo
