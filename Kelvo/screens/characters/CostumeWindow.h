#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class CostumeWindow : public WidgetWindow {};

}  // namespace Kelvo
