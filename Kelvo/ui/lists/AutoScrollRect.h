#pragma once
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Makes the scroll view on the same node elastic only while its content is larger than the view.
class AutoScrollRect : public Component {
 public:
  bool autoLock = true;
  bool autoPositionSet = true;   // resets the scroll position on each activation
  Vector2 autoPositionSetValue;  // the position, as in ScrollView::normalized
  FIELDS(autoLock, autoPositionSet, autoPositionSetValue)

  void ResetPosition();
  void onEnable() override { ResetPosition(); }
  void onFrame() override;
};

}  // namespace Kelvo
