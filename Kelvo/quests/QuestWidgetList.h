#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// The quests beside the fight.
class QuestWidgetList : public WidgetBase {};

}  // namespace Kelvo
