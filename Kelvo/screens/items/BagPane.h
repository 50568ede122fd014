#pragma once
#include "Kelvo/screens/items/BagList.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ItemIconWidget;
class SmartGrid;
class TabMenu;
class TabMenuGroup;

// Base of grids that show what the player owns, with a tab for each kind. Derived classes provide the entries and
// handle taps.
class BagPane : public WidgetBase {
 public:
  Live<TabMenu> Tab_All, Tab_Equip, Tab_Consumable, Tab_Etc;
  Live<Label> tmp_tabCountAll, tmp_tabCountEquip, tmp_tabCountConsumable, tmp_tabCountEtc;
  Live<Button> Btn_gold;
  Live<TabMenu> Tab_SortDesc;
  int itemEmptyCount = 20;  // minimum number of cells
  Live<SmartGrid> grid;
  FIELDS(Tab_All, Tab_Equip, Tab_Consumable, Tab_Etc, tmp_tabCountAll, tmp_tabCountEquip, tmp_tabCountConsumable,
         tmp_tabCountEtc, Btn_gold, Tab_SortDesc, itemEmptyCount, grid)

  void setGridPosFirst() { gridPosReset_ = true; }
  virtual void OnItemClicked(const Ref<ItemSchema>& item) = 0;
  virtual void OnMaterialClicked(const Ref<MaterialSchema>& stack) = 0;

  void DoInvalidate() override;
  void onWake() override;

 protected:
  void initGrid();  // call it whenever the window opens
  BagList::Tab tab() const;
  void refresh();
  void show(const BagList::Items& items, const BagList::Stacks& stacks, bool fixedFirst = true);

  virtual void refreshInfos(const TeamInfo& team) = 0;
  virtual int countOf(BagList::Tab tab, const TeamInfo& team) const = 0;  // the number shown on the tab
  virtual int countLeft(const Ref<MaterialSchema>& stack) const;
  virtual bool isPicked(const Ref<IBelongItem>& entry) const;
  virtual bool fillCell(int cell, ItemIconWidget& icon);  // returns false for an empty cell
  virtual void OnTabChanged(TabMenu& tab);

  Ref<TabMenuGroup> tabs_;

 private:
  BagList list_;
  bool gridPosReset_ = false;
};

}  // namespace Kelvo
