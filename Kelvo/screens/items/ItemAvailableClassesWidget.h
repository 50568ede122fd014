#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ItemData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Who can use an item.
class ItemAvailableClassesWidget : public WidgetBase {
 public:
  using WidgetBase::Show;
  void Show(const ItemData& /*item*/, bool /*isTooltip*/) {}
};

}  // namespace Kelvo
