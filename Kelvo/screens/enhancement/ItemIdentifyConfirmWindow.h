#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Asks whether to keep what was found.
class ItemIdentifyConfirmWindow : public WidgetWindow {};

}  // namespace Kelvo
