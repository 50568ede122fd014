#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Players trade with each other here.
class ExchangeWindow : public WidgetWindow {};

}  // namespace Kelvo
