#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Puts options into an item.
class ItemOptionWindow : public WidgetWindow {
 public:
  using Param = Ref<ItemSchema>;
  void removeOption(int /*slot*/, int /*option*/) {}
};

}  // namespace Kelvo
