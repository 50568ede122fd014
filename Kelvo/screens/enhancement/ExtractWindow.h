#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Takes things apart for their materials.
class ExtractWindow : public WidgetWindow {};

}  // namespace Kelvo
