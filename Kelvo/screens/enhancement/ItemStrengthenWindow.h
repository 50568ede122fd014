#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Strengthens one item.
class ItemStrengthenWindow : public WidgetWindow {
 public:
  using Param = Ref<ItemSchema>;
};

}  // namespace Kelvo
