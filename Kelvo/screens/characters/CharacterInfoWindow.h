#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Who the hero is.
class CharacterInfoWindow : public WidgetWindow {};

}  // namespace Kelvo
