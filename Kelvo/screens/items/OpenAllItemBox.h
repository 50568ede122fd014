#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Opens many boxes at once.
class OpenAllItemBox : public WidgetBase {
 public:
  void Add(ItemType /*itemType*/) {}
  using WidgetBase::Show;
  void Show() {}
};

}  // namespace Kelvo
