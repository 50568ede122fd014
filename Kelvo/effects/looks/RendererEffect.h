#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/Curve.h"
#include "engine/view/Material.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/EaseValue.h"

namespace Kelvo {

// Temporary look of a model: animated material values, or another material. Each one is a file in data/RendererEffects,
// and is played by its name.
struct RendererEffect : Record {
  // UnUse keeps the model's own materials, Change replaces them with copies of targetMat, and Add draws these copies on
  // top.
  ENUM(MaterialMode, UnUse, Change, Add);
  struct MaterialInfo {
    MaterialMode materialMode{};
    Asset<Material> targetMat;
    bool useOrgMainTexture = true;  // each copy takes the main texture of the material that it replaces
    FIELDS(materialMode, targetMat, useOrgMainTexture)
  };
  // Moves from value0 to value1 along the curve, within `time` seconds.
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
  int32_t priority = 0;      // the effect with the highest one is shown, or the last started among equals
  FIELDS(materialInfo, anims, colors, style, priority)

  float duration() const;  // length of the longest animation
  bool isDone(float elapsed) const { return style == EaseValue::Style::Once && elapsed >= duration(); }
  // Calls visit(name, value) for each animated value at `time`, in seconds.
  void eachValue(float time, const std::function<void(const Text&, const Material::Value&)>& visit) const;
  void setValue(float time, const List<Ref<Material>>& materials) const;
};

// Returns whether the material or the global values have this property.
bool hasProperty(const Material& material, std::string_view name);

}  // namespace Kelvo
