#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What an item does for who wears it.
class ItemAbilityWidget : public WidgetBase {
 public:
  void Set(const Ref<ItemSchema>& /*item*/) {}
};

}  // namespace Kelvo
