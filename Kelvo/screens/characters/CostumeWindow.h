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

// The wardrobe. A model previews the selected costume. A costume is worn for its abilities, or over another one for its
// appearance only.
class CostumeWindow : public WidgetWindow {
 public:
  struct TabData;
  Live<CostumePanelWidget> equipedCostumes, subCostumes;
  Live<TabMenu> Tab_costumeType;  // selected while equipedCostumes is shown, not subCostumes
  Live<TabMenuGroupWidget> tabs;
  Live<TabMenu> Tab_SortDesc;
  Live<Button> Btn_Sell;
  Live<ModelViewer> modelViewer;
  Live<SellWidget> sellWidget;
  Live<Node> detailWindowPivot;               // parent of the detail window; defaults to this window
  Live<ItemFilterOptionWidget> filterWidget;  // rules that select the items to sell
  Live<SmartGrid> grid;
  int itemEmptyCount = 20;  // minimum number of cells
  FIELDS(base<WidgetWindow>(this), equipedCostumes, subCostumes, Tab_costumeType, tabs, Tab_SortDesc, Btn_Sell,
         modelViewer, sellWidget, detailWindowPivot, filterWidget, grid, itemEmptyCount)
  void plain(Node& node);

  void selectSlot(ItemSlotType slotType);
  Callback<ItemSlotType> onFilterChanged;
  void setGridPosFirst() { gridPosReset_ = true; }
  int teamItemCount() const { return list_.count(); }
  static int CalcCount(ItemSlotType tab, const Inventory& inventory);  // number of costumes that aren't worn
  // Returns the visible costumes after trying on another one, which replaces the one in the same slot. `tried` may be
  // null.
  static List<Ref<ItemSchema>> dress(List<Ref<ItemSchema>> worn, const Ref<ItemSchema>& tried);
  void OnRevert();       // resets the model to what the hero wears
  void AutoContainer();  // adds the items that filterWidget selects to the sale

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  Live<ItemDetailWindow> detailWindow(bool load = true);
  Ref<ItemSchema> shownItem();  // item in the detail window, or null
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
  ItemSlotType selectedTab_{};                     // None lists all costumes
  Ref<MonsterInfo> monsterInfo_, previewingInfo_;  // the hero, and the preview model
  bool gridPosReset_ = false;
  DelayedUILoader<ItemDetailWindow> detailWindow_{[this] { return detailWindowPivot ? detailWindowPivot : node(); },
                                                  "Ui/Windows/ItemDetailWindow.template"};
};

}  // namespace Kelvo
