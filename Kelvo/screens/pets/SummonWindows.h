#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class PetSummonWindow : public WidgetWindow {};
class VehicleSummonWindow : public WidgetWindow {};

}  // namespace Kelvo
