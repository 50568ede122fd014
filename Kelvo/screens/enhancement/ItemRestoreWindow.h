#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Mends what has broken.
class ItemRestoreWindow : public WidgetWindow {
 public:
  using Param = Ref<ItemSchema>;
};

}  // namespace Kelvo
