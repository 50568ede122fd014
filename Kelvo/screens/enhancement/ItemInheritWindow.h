#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Gives the strength of one item to another.
class ItemInheritWindow : public WidgetWindow {
 public:
  using Param = Ref<ItemSchema>;
};

}  // namespace Kelvo
