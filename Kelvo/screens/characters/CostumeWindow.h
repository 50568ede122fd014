#pragma once
#include "Kelvo/screens/items/BagList.h"
#include "Kelvo/ui/windows/DelayedUILoader.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class CostumePanelWidget;
class ItemDetailWindow;
class ItemFilterOptionWidget;
class ItemIconWidget;
class ItemSlotWidget;
class ModelViewer;
class SellWidget;
class SmartGrid;
class TabMenu;
class TabMenuGroupWidget;

// The wardrobe. A costume that one looks at is tried on by a figure. It is worn for its abilities, or over another one
// for its looks alone.
class CostumeWindow : public WidgetWindow {
 public:
  struct TabData;
  Live<CostumePanelWidget> equipedCostumes, subCostumes;
  Live<TabMenu> Tab_costumeType;  // selected while the former are seen
  Live<TabMenuGroupWidget> tabs;
  Live<TabMenu> Tab_SortDesc;
  Live<Button> Btn_Sell;
  Live<ModelViewer> modelViewer;
  Live<SellWidget> sellWidget;
  Live<Node> detailWindowPivot;               // where the details open; the window itself when there is none
  Live<ItemFilterOptionWidget> filterWidget;  // picks what is to be sold
  Live<SmartGrid> grid;
  int itemEmptyCount = 20;  // cells at least
  FIELDS(base<WidgetWindow>(this), equipedCostumes, subCostumes, Tab_costumeType, tabs, Tab_SortDesc, Btn_Sell,
         modelViewer, sellWidget, detailWindowPivot, filterWidget, grid, itemEmptyCount)
  static void plain(Node& node);

  void selectSlot(ItemSlotType slotType);
  Callback<ItemSlotType> onFilterChanged;
  void setGridPosFirst() { gridPosReset_ = true; }
  int teamItemCount() const { return list_.count(); }
  static int CalcCount(ItemSlotType tab, const Inventory& inventory);  // of those that aren't worn
  // Clothes that are seen once somebody tries one more in place of another. That may be none.
  static List<Ref<ItemSchema>> dress(List<Ref<ItemSchema>> worn, const Ref<ItemSchema>& tried);
  void OnRevert();       // the figure wears what the hero does
  void AutoContainer();  // adds to the sale what its rules pick

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  Live<ItemDetailWindow> detailWindow(bool load = true);
  Ref<ItemSchema> shownItem();  // in the details
  bool isSelling() const;
  void showWorn(bool forAbilities);
  void refreshInfos();
  void tryOn();
  void fillCell(int cell, ItemIconWidget& icon);
  void OnItemClicked(const Ref<ItemSchema>& item);
  void selectItem(const Ref<ItemSchema>& item, ItemSlotType slot);
  void OnSell();
  void OnSellCallback(const Ref<ItemSchema>& item);

  BagList list_;
  ItemSlotType selectedTab_{};                     // None for all
  Ref<MonsterInfo> monsterInfo_, previewingInfo_;  // the hero, and the figure
  bool gridPosReset_ = false;
  DelayedUILoader<ItemDetailWindow> detailWindow_{[this] { return detailWindowPivot ? detailWindowPivot : node(); },
                                                  "Ui/Windows/ItemDetailWindow.template"};
};

}  // namespace Kelvo
