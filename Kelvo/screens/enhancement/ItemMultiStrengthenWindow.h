#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Strengthens many at once.
class ItemMultiStrengthenWindow : public WidgetWindow {};

}  // namespace Kelvo
