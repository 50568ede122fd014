#pragma once
#include "Kelvo/screens/items/BagList.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace Kelvo {

class ItemIconWidget;
class OpenAllItemBox;
class SellWidget;
class SmartGrid;
class TabMenu;
class TabMenuGroup;

// The bag, with its tabs. A tap opens the details of a thing, or picks it while boxes are opened or things are sold.
class InventoryWidget : public WidgetBase {
 public:
  Live<TabMenu> Tab_All, Tab_Equip, Tab_Consumable, Tab_Etc;
  Live<Label> tmp_tabCountAll, tmp_tabCountEquip, tmp_tabCountConsumable, tmp_tabCountEtc;
  Live<Button> Btn_gold;
  Live<Label> tmp_gold;
  Live<TabMenu> Tab_SortDesc;
  Live<Button> Btn_Sell, Btn_MultiStrengthen, Btn_ExpandInventory;
  Live<Label> fmtExpandCraftInven, fmtExpandInven;
  Live<SellWidget> sellWidget;
  Live<OpenAllItemBox> openAllItemBoxWidget;
  int itemEmptyCount = 20;  // cells at least
  Live<SmartGrid> grid;
  FIELDS(Tab_All, Tab_Equip, Tab_Consumable, Tab_Etc, tmp_tabCountAll, tmp_tabCountEquip, tmp_tabCountConsumable,
         tmp_tabCountEtc, Btn_gold, tmp_gold, Tab_SortDesc, Btn_Sell, Btn_MultiStrengthen, Btn_ExpandInventory,
         fmtExpandCraftInven, fmtExpandInven, sellWidget, openAllItemBoxWidget, itemEmptyCount, grid)
  static void plain(Node& node);

  void init();  // whenever its window opens
  void setGridPosFirst() { gridPosReset_ = true; }
  void selectSlot(ItemSlotType slotType);  // for the highlight alone
  Callback<ItemSlotType> onFilterChanged;
  bool isSelling() const;
  bool isOpenAllBox() const;
  void OnSell();  // begins or ends picking what is to be sold
  void OnItemClicked(const Ref<ItemSchema>& item);
  void OnMaterialClicked(const Ref<MaterialSchema>& material);

  void DoInvalidate() override;
  void onWake() override;

 private:
  void refreshInfos();
  void fillCell(int cell, ItemIconWidget& icon);
  void OnTabChanged(TabMenu& tab);
  bool isPicked(const Ref<IBelongItem>& entry) const;
  BagList::Tab tab() const;

  Ref<TabMenuGroup> tabs_;
  BagList list_;
  ItemSlotType slotType_{};
  bool gridPosReset_ = false;
};

}  // namespace Kelvo
