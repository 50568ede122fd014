#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct CraftData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Makes things by recipes. It may be opened at one.
class ItemCraftWindow : public WidgetWindow {
 public:
  using Param = Ptr<const CraftData>;
  // A change of page that comes from here keeps the way back to what was being made.
  bool dontCraftMaterialStackClearTabs = false, dontCraftMaterialStackClearSubTabs = false;
};

}  // namespace Kelvo
