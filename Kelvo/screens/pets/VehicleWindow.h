#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class VehicleWindow : public WidgetWindow {};

}  // namespace Kelvo
