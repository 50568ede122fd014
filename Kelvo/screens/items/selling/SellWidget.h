#pragma once
#include <functional>

#include "Kelvo/net/OpenRequest.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/model/items/ItemMaterialList.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;

// Sells items to a shop. Shows the selected ones with their total price. A tap in the bag beside it adds an item, and a
// tap here removes it.
//
//   sellWidget->Show(true);  // with an empty list
//   sellWidget->sellTo = "inventory";
class SellWidget : public WidgetBase {
 public:
  Live<Button> Btn_Sell, Btn_Clear;
  Live<Label> tmp_sellCount, tmp_sellTotalGold, tmp_sellTotalTopaz;
  Live<SmartGrid> grid;
  FIELDS(Btn_Sell, Btn_Clear, tmp_sellCount, tmp_sellTotalGold, tmp_sellTotalTopaz, grid)
  void plain(Node& node);

  ItemMaterialList list;  // call Invalidate() after changing it directly
  Text sellTo;            // the buyer: "inventory", "costume" or an NPC; nothing can be sold while it is empty
  Callback<> onSell, onClicked;
  std::function<bool()> onClose;  // returns false to keep the widget open

  int count() const { return list.Count(); }
  void addItem(const Ref<ItemSchema>& item);
  void addMaterial(const Ref<MaterialSchema>& material, int count);
  bool filterItem(const Ref<ItemSchema>& item) const;                  // whether the item can be added
  int filterMaterial(const Ref<MaterialSchema>& material, int count);  // how many of `count` can still be added
  void Clear();
  void OnSell();  // asks for confirmation if there are valuable items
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
  OpenRequest openRequest_;
};

}  // namespace Kelvo
