#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Lies over a screen and points at what the player shall touch next.
class TutorialMainWindow : public WidgetWindow {};

}  // namespace Kelvo
