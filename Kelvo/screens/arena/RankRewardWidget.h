#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class RankRewardWidget : public WidgetBase {};

}  // namespace Kelvo
