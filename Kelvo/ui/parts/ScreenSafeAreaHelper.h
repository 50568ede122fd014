#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Keeps a panel clear of what the device hides at the left and right edges of its screen. It goes on up to the upper
// and the lower one.
class ScreenSafeAreaHelper : public Component {
 public:
  void Refresh();
  void ApplySafeArea(const Box& area);  // in pixels
  void onEnable() override { Refresh(); }
  void onFrame() override { Refresh(); }  // the notch is elsewhere once the phone was turned

 private:
  Box lastSafeArea_;
};

}  // namespace Kelvo
