#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Identifies an item anew, many times.
class ItemMultiReidentifyWindow : public WidgetWindow {};

}  // namespace Kelvo
