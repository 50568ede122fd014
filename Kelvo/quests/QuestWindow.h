#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"

namespace Kelvo {

// The journal. It is opened with the category to show.
class QuestWindow : public WidgetWindow {
 public:
  using Param = QuestCategory;
};

}  // namespace Kelvo
