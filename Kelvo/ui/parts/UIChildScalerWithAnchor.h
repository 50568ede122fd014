#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// Moves and scales its node in proportion to its parent's size.
class UIChildScalerWithAnchor : public Component {
 public:
  void onWake() override;
  void onEnable() override;

 private:
  Vector2 initSize_, initAnchoredPos_, updatedSize_;
};

}  // namespace Kelvo
