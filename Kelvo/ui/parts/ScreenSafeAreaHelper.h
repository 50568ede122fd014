#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Keeps a panel inside the safe area at the left and right edges of the screen. It still covers the full height.
class ScreenSafeAreaHelper : public Component {
 public:
  void Refresh();
  void ApplySafeArea(const Box& area);  // in pixels
  void onEnable() override { Refresh(); }
  void onFrame() override { Refresh(); }  // rotating the device moves the notch

 private:
  Box lastSafeArea_;
};

}  // namespace Kelvo
