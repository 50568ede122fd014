#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Makes one better thing out of several.
class ItemCombineWindow : public WidgetWindow {};

}  // namespace Kelvo
