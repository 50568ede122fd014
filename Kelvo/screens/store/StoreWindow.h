#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

// The store. It may be opened at a menu.
class StoreWindow : public WidgetWindow {
 public:
  using Param = StoreMenuCategory;
  void selectMenu(StoreMenuCategory /*category*/) {}
};

}  // namespace Kelvo
