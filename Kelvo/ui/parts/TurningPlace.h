#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Stands in one place while the screen lies, and in another one while it is upright. Both are seen from its anchors.
class TurningPlace : public Component {
 public:
  Vector2 lying, upright;
  FIELDS(lying, upright)
  void onEnable() override { onFrame(); }
  void onFrame() override;
};

}  // namespace Kelvo
