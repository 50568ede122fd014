#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Places a node differently in landscape (`lying`) and in portrait (`upright`). Both positions are relative to its
// anchors.
class TurningPlace : public Component {
 public:
  Vector2 lying, upright;
  FIELDS(lying, upright)
  void onEnable() override { onFrame(); }
  void onFrame() override;
};

}  // namespace Kelvo
