#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Adds a slot for options.
class ItemSlotAddWindow : public WidgetWindow {
 public:
  using Param = Ref<ItemSchema>;
};

}  // namespace Kelvo
