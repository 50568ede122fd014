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

// Shows the bag, from which the player selects one item, or a part of a stack. Equipped items aren't offered.
//
//   picker->SetHandler(picker->Tab_Equip, *this, nullptr);
//   picker->Show(true);
class ItemSelectWidget : public WidgetBase {
 public:
  template <class T>  // record of an item or a stack
  struct Handler {
    virtual ~Handler() = default;
    virtual int filter(const Ref<T>& entry) = 0;  // 0 hides the entry; for a stack, the number on offer
    // For a stack, `entry` is a new record with the number that the player has selected. Without splitWidget, it is the
    // stack itself.
    virtual void onSelected(const Ref<T>& entry) = 0;
    // If true, takes the whole number on offer without asking.
    virtual bool isSelectedOnlyOne(const Ref<T>&) { return false; }
  };

  Live<SmartGrid> grid;
  Live<TabMenu> Tab_All, Tab_Equip, Tab_Costume, Tab_Consume, Tab_Etc;
  Live<Label> tmp_tabCountAll, tmp_tabCountEquip, tmp_tabCountCostume, tmp_tabCountConsumable, tmp_tabCountEtc;
  Live<ItemSplitWidget> splitWidget;
  FIELDS(grid, Tab_All, Tab_Equip, Tab_Costume, Tab_Consume, Tab_Etc, tmp_tabCountAll, tmp_tabCountEquip,
         tmp_tabCountCostume, tmp_tabCountConsumable, tmp_tabCountEtc, splitWidget)
  void plain(Node& node);

  // Pass null for a handler to offer no entries of that kind. A null tab means Tab_All.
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
  List<int> materialNums_ = empty;  // number on offer of each stack
  Ref<TabMenuGroup> tabs_;
};

}  // namespace Kelvo
