/*
 * Turns the left and right insets into anchors, as fractions of the screen size, and writes them
 * only when the area in pixels differs from the last one.
 */
#include "Kelvo/ui/parts/ScreenSafeAreaHelper.h"

#include "engine/platform/Device.h"
#include "engine/view/Screen.h"

namespace Kelvo {

void ScreenSafeAreaHelper::Refresh() {
  auto hidden = device().insets();
  auto size = screen.size();
  Box area{hidden.left, 0, size.x - hidden.left - hidden.right, size.y};
  if (area != lastSafeArea_) ApplySafeArea(area);
}

void ScreenSafeAreaHelper::ApplySafeArea(const Box& area) {
  lastSafeArea_ = area;
  Rect::of(node()).setAnchors(area.min() / screen.size(), area.max() / screen.size());
}

}  // namespace Kelvo
