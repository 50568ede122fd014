#pragma once
#include "Kelvo/battle/scene/BattleCamera.h"

namespace Kelvo {

// Default views of cameras on the hero, unless they have one of their own. An archive may hold another.
class BattleCameraData : public Component {
 public:
  static ViewConfig view();

  ViewConfig defaultViewConfig{.targetheight = 1.1f,
                               .heightZoomed = 2.66f,
                               .height = 30.57f,
                               .angleBefore = 90,
                               .distZoomed = 10,
                               .dist2 = 35,
                               .interpolationSpeed = 3};
  FIELDS(defaultViewConfig)
};

}  // namespace Kelvo
