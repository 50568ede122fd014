#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class Button;
class Label;
}  // namespace engine
namespace KelvoBattleLib {
struct ItemSchema;
struct MaterialSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ItemIconWidget;
class OpenAllItemBox;
class SellWidget;
class SmartGrid;

// The bag, with its tabs.
class InventoryWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  Live<Label> tmp_gold;
  Live<Button> Btn_Sell;
  Live<SellWidget> sellWidget;
  Live<OpenAllItemBox> openAllItemBoxWidget;
  void init() {}
  void OnSell() {}  // whether a press picks what is to be sold
  void OnItemClicked(const Ref<ItemSchema>& /*item*/, ItemIconWidget& /*icon*/) {}
  void OnMaterialClicked(const Ref<MaterialSchema>& /*material*/, ItemIconWidget& /*icon*/) {}
  static void OnExpandInventory() {}  // it has more places now
};

}  // namespace Kelvo
