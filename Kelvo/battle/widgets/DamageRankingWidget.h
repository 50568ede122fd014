#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Who has done how much in this fight.
class DamageRankingWidget : public WidgetBase {};

}  // namespace Kelvo
