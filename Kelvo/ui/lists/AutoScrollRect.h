#pragma once
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Keeps the scroll view beside it from giving way while all of its content is seen.
class AutoScrollRect : public Component {
 public:
  bool autoLock = true;
  bool autoPositionSet = true;   // whenever it is shown
  Vector2 autoPositionSetValue;  // as ScrollView::normalized
  FIELDS(autoLock, autoPositionSet, autoPositionSetValue)

  void ResetPosition();
  void onEnable() override { ResetPosition(); }
  void onFrame() override;
};

}  // namespace Kelvo
