#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Sells more places for the bag.
class ExpentionInvenWindow : public WidgetWindow {
 public:
  using WidgetWindow::Show;
  static void Show() {}
};

// And for the storage.
class ExpentionWarehouseWindow : public WidgetWindow {
 public:
  using WidgetWindow::Show;
  static void Show() {}
};

}  // namespace Kelvo
