#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// What the windows that make an item better have in common.
class ItemUpgradeWindow : public WidgetWindow {};

}  // namespace Kelvo
