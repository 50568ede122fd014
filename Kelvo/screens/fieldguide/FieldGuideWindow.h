#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// The monsters that the hero has met.
class FieldGuideWindow : public WidgetWindow {};

}  // namespace Kelvo
