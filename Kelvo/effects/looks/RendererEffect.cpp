/*
 * Computes the animated values of an effect at a given time and writes them to materials.
 * `setValue` goes through `eachValue`, which takes each animation's phase from its own length and
 * mixes its two values by the curve.
 */
#include "Kelvo/effects/looks/RendererEffect.h"

#include <algorithm>

#include "Kelvo/ui/motion/ValueTween.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(RendererEffect, RendererEffect::MaterialInfo, RendererEffect::PropAnimation, RendererEffect::ColorAnimation)

using EaseValue::Style;

float RendererEffect::duration() const {
  float result = 0;
  // Animations of 0.5 and 2 seconds give 2. Without any the result is 0, so a Once effect is done
  // immediately.
  for (auto& anim : anims) result = std::max(result, anim.time);
  for (auto& anim : colors) result = std::max(result, anim.time);
  return result;
}

void RendererEffect::eachValue(float time,
                               const std::function<void(const Text&, const Material::Value&)>& visit) const {
  auto share = [&](auto& anim) {
    float phase = phaseOf(style == Style::Clamp ? Style::Once : style, time, anim.time);
    // The outer clamp holds a curve that overshoots, say to 1.2, at the second value.
    return MathHelper::Clamp01(anim.curve.at(MathHelper::Clamp01(phase)));
  };
  for (auto& anim : anims) visit(anim.propName, mix(anim.value0, anim.value1, share(anim)));
  for (auto& anim : colors) visit(anim.propName, mix(anim.color0, anim.color1, share(anim)));
}

void RendererEffect::setValue(float time, const List<Ref<Material>>& materials) const {
  eachValue(time, [&](auto& name, auto& value) {
    for (auto& material : materials)
      if (material && hasProperty(*material, name)) material->set(name, value);
  });
}

bool hasProperty(const Material& material, std::string_view name) {
  // A property that only the global values have counts too; `setValue` then sets it on the
  // material itself.
  return material.has(name) || Material::globalValues().has(name);
}

}  // namespace Kelvo
