#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class PetWindow : public WidgetWindow {};

}  // namespace Kelvo
