#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// One guild with all its pages.
class GuildInfoWindow : public WidgetWindow {};

}  // namespace Kelvo
