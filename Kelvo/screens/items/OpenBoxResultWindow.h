#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What lay in a box.
class OpenBoxResultWindow : public WidgetWindow {
 public:
  using Param = Ref<RewardInfo>;
  void SetBoxId(ItemType /*box*/) {}  // offers the next one while there are any
};

}  // namespace Kelvo
