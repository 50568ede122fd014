#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct CollectionMaterial;
struct IBelongItem;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What an item is, in short, over everything else.
class ItemTooltip : public WidgetWindow {
 public:
  using WidgetWindow::Show;
  static void Show(ItemType /*itemType*/, int /*num*/, Live<Node> /*beside*/) {}
  static void Show(const Ref<IBelongItem>& /*item*/) {}
  static void Show(const CollectionMaterial& /*material*/) {}
};

}  // namespace Kelvo
