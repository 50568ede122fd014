#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// What the player keeps outside of his bag.
class StorageWindow : public WidgetWindow {
 public:
  static void CloseItemDetailWnd() {}
  static void InvalidateWnd() {}
};

}  // namespace Kelvo
