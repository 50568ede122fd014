#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class DiceListWidget : public WidgetBase {};

}  // namespace Kelvo
