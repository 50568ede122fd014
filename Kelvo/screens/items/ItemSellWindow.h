#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Sells to somebody, whose id it is opened with.
class ItemSellWindow : public WidgetWindow {
 public:
  using Param = Text;
};

}  // namespace Kelvo
