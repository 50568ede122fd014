#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct Inventory;
}

namespace Kelvo {

class ItemIconWidget;
class ItemSplitWidget;
class SmartGrid;
class TabMenu;
class TabMenuGroup;

// The bag, from which the player picks one thing, or so many of a stack. What is worn isn't offered.
//
//   picker->SetHandler(picker->Tab_Equip, *this, nullptr);
//   picker->Show(true);
class ItemSelectWidget : public WidgetBase {
 public:
  template <class T>  // an item or a stack
  struct Handler {
    virtual ~Handler() = default;
    virtual int filter(const Ref<T>& entry) = 0;  // 0 hides it; of a stack, how many are offered
    // Of a stack a part that the player has chosen, as a record of its own; without a splitter the stack itself.
    virtual void onSelected(const Ref<T>& entry) = 0;
    virtual bool isSelectedOnlyOne(const Ref<T>&) { return false; }  // takes all that are offered without asking
  };

  Live<SmartGrid> grid;
  Live<TabMenu> Tab_All, Tab_Equip, Tab_Costume, Tab_Consume, Tab_Etc;
  Live<Label> tmp_tabCountAll, tmp_tabCountEquip, tmp_tabCountCostume, tmp_tabCountConsumable, tmp_tabCountEtc;
  Live<ItemSplitWidget> splitWidget;
  FIELDS(grid, Tab_All, Tab_Equip, Tab_Costume, Tab_Consume, Tab_Etc, tmp_tabCountAll, tmp_tabCountEquip,
         tmp_tabCountCostume, tmp_tabCountConsumable, tmp_tabCountEtc, splitWidget)
  static void plain(Node& node);

  // Without a handler for them, things of that kind aren't offered. No tab is the same as Tab_All.
  void SetHandler(Live<TabMenu> selectedTab, Live<Handler<ItemSchema>> items, Live<Handler<MaterialSchema>> materials);

  int count() const { return items_.size() + materials_.size(); }
  const List<Ref<ItemSchema>>& getFullResItems() const { return items_; }
  const List<Ref<MaterialSchema>>& getFullResMaterials() const { return materials_; }
  int CalcCount(const Live<TabMenu>& tab, const Inventory& inventory) const;  // a stack counts as one

  void OnSortChanged(TabMenu&) { Invalidate(); }
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  bool isOn(const Live<TabMenu>& tab, Ptr<const ItemData> row) const;
  bool doFilterItem(const Live<TabMenu>& tab, const Ref<ItemSchema>& item) const;
  bool doFilterMaterial(const Live<TabMenu>& tab, const Ref<MaterialSchema>& material) const;
  void refreshItems();
  void fillCell(int idx, ItemIconWidget& icon);
  void OnItemClicked(const Ref<ItemSchema>& item);
  void OnMaterialClicked(const Ref<MaterialSchema>& stack);

  Live<Handler<ItemSchema>> itemHandler_;
  Live<Handler<MaterialSchema>> materialHandler_;
  List<Ref<ItemSchema>> items_ = empty;
  List<Ref<MaterialSchema>> materials_ = empty;
  List<int> materialNums_ = empty;  // that are offered of each
  Ref<TabMenuGroup> tabs_;
};

}  // namespace Kelvo
