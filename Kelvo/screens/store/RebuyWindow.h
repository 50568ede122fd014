#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class RebuyWindow : public WidgetWindow {};

}  // namespace Kelvo
