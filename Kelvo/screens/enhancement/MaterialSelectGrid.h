#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Lets the player choose one of some materials.
class MaterialSelectGrid : public WidgetBase {
 public:
  void Init(const List<ItemType>& /*types*/, Callback<> /*onChanged*/, Callback<ItemType> /*gotoshop*/ = {}) {}
  ItemType GetSelected() const { return {}; }
  void setSelectItem(ItemType /*type*/) {}
};

}  // namespace Kelvo
