#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// The places where an item can be had.
class AcquirableListWidget : public WidgetBase {
 public:
  void Set(ItemType /*itemType*/) {}
};

}  // namespace Kelvo
