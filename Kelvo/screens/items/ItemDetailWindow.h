#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct IBelongItem;
}  // namespace KelvoBattleLib

namespace Kelvo {

// All about one thing that the player has, and what can be done with it.
class ItemDetailWindow : public WidgetWindow {
 public:
  using Param = Ref<IBelongItem>;
  static inline Ref<IBelongItem> selectedBelong;  // while it is open
  bool showGrade = false;
  List<ItemSlotType> extraParams = empty;  // the first one is where it will be worn
  Callback<const Ref<IBelongItem>&> onSellCallback;
  Ref<IBelongItem> GetSelected() const { return getParam<Ref<IBelongItem>>(); }
  bool DoClose(bool /*closeStrengthen*/) { return Close(); }
};

}  // namespace Kelvo
