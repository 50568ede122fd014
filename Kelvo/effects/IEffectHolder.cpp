/*
 * Maps an attachment name to a fixed height or to the shadow flag, for a holder that has no body
 * to attach to.
 */
#include "Kelvo/effects/IEffectHolder.h"

namespace Kelvo {

EffectPlace placeAtPoint(const Text& attachto, Live<Node> parent, const Vector3& localAddPos) {
  EffectPlace place{.parent = parent, .isShadowBone = attachto == "shadow", .localAddPos = localAddPos};
  // Names that match none of these keep height 0 and stayOn false.
  for (auto& [name, height] : {std::pair("_center", 1.f), {"_bottom", 0.f}, {"_top", 2.f}})
    if (attachto == name) {
      place.stayOn = true;
      place.height = height;
    }
  return place;
}

}  // namespace Kelvo
