#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ItemSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Shows what an unidentified item is.
class ItemIdentifyWindow : public WidgetWindow {
 public:
  using Param = Ref<ItemSchema>;
  Live<Node> objScreenTouchBlock;
};

}  // namespace Kelvo
