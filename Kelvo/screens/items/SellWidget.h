#pragma once
#include <functional>

#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class Button;
}  // namespace engine
namespace KelvoBattleLib {
class ItemMaterialList;
struct ItemSchema;
struct MaterialSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What is picked to be sold, or given.
class SellWidget : public WidgetBase {
 public:
  Live<Button> Btn_Sell;
  Text sellTo;  // the id of who buys
  Callback<> onSell, onClicked;
  std::function<bool()> onClose;  // false keeps it open
  bool filterItem(const Ref<ItemSchema>& /*item*/) const { return false; }
  int filterMaterial(const Ref<MaterialSchema>& /*material*/, int /*count*/) { return 0; }
  void addItem(const Ref<ItemSchema>& /*item*/) {}
  void addMaterial(const Ref<MaterialSchema>& /*material*/, int /*count*/) {}
  void Clear() {}
  int count() const { return 0; }
};

}  // namespace Kelvo
