#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// Which battles are under way, and for how long.
class BattleStatusTimeWindow : public WidgetWindow {
 public:
  Callback<const Text&> updateCountFunc;
  static void UpdateAll() {}
  int GetCount() const { return 0; }
  void Refresh() {}
};

}  // namespace Kelvo
