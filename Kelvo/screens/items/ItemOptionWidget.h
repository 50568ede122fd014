#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The options in an item's slots.
class ItemOptionWidget : public WidgetBase {
 public:
  void Set(const Ref<ItemSchema>& /*item*/) {}
};

class ItemOptionGrid : public WidgetBase {
 public:
  void Set(const Ref<ItemSchema>& /*item*/) {}
};

}  // namespace Kelvo
