#pragma once
#include "Kelvo/battle/scene/BattleCamera.h"

namespace Kelvo {

// The default view of battle cameras that don't override it. A template in the assets may replace these values.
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
