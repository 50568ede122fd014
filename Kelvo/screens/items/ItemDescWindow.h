#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// The texts of an item, for windows that show one.
class ItemDescWindow : public WidgetWindow {};

}  // namespace Kelvo
