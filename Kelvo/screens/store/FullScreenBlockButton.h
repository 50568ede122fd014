#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Takes all touches for a while.
class FullScreenBlockButton : public WidgetBase {};

}  // namespace Kelvo
