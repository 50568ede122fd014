#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct IBelongItem;
}

namespace Kelvo {

class ItemDetailWindow;
class ItemIconWidget;

// What a thing is, over everything else and with nothing to be done. There is one. Of pets and vehicles it tells
// nothing.
class ItemTooltip : public WidgetWindow {
 public:
  Live<ItemDetailWindow> wndItem;
  FIELDS(base<WidgetWindow>(this), wndItem)
  static void plain(Node& node);

  using WidgetWindow::Show;
  // Each stands beside what was touched, and goes with it.
  static void Show(ItemIconWidget& icon);
  static void Show(ItemType itemType, Live<Node> beside);
  static void Show(const Ref<IBelongItem>& entry, Live<Node> beside, bool withGrade = true);
};

}  // namespace Kelvo
