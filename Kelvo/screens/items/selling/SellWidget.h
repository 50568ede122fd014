#pragma once
#include <functional>

#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/model/items/ItemMaterialList.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Sale of things to a shop: the picked ones, and what they bring. The bag beside it gives the things; a tap puts them
// back.
//
//   sellWidget->Show(true);  // with an empty list
//   sellWidget->sellTo = "inventory";
class SellWidget : public WidgetBase {
 public:
  Live<Button> Btn_Sell, Btn_Clear;
  Live<Label> tmp_sellCount, tmp_sellTotalGold, tmp_sellTotalTopaz;
  Live<SmartGrid> grid;
  FIELDS(Btn_Sell, Btn_Clear, tmp_sellCount, tmp_sellTotalGold, tmp_sellTotalTopaz, grid)
  static void plain(Node& node);

  ItemMaterialList list;  // who fills it at once says Invalidate
  Text sellTo;            // who buys: "inventory", "costume" or an NPC. Without one nothing is sold
  Callback<> onSell, onClicked;
  std::function<bool()> onClose;  // false keeps it open

  int count() const { return list.Count(); }
  void addItem(const Ref<ItemSchema>& item);
  void addMaterial(const Ref<MaterialSchema>& material, int count);
  bool filterItem(const Ref<ItemSchema>& item) const;                  // whether it can be added
  int filterMaterial(const Ref<MaterialSchema>& material, int count);  // how many of so many still can
  void Clear();
  void OnSell();  // asks first when something is precious
  void DoSell();

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  using Element = ItemMaterialList::Element;
  void fillCell(const Element& entry, ItemIconWidget& icon);
  void OnIconClicked(const Element& entry);
  void remove(const Element& entry);
  void sellNext(const ItemMaterialList& sale);
  void onSold(const SellItems& sold, ItemMaterialList sale, int end);
  OpenRequest asked_;
};

}  // namespace Kelvo
