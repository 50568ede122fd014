#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Gives a node different positions in landscape and in portrait, both relative to its anchors.
class PositionByOrientation : public Component {
 public:
  Vector2 landscape, portrait;
  FIELDS(landscape, portrait)
  void onEnable() override { onFrame(); }
  void onFrame() override;
};

}  // namespace Kelvo
