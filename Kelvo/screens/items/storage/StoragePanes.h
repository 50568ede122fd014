#pragma once
#include "Kelvo/screens/items/storage/StorageList.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace Kelvo {

class ItemIconWidget;
class SellWidget;
class SmartGrid;
class TabMenu;
class TabMenuGroup;

// One side of the storage window. A tap opens the details of a thing, from where it goes to the other side.
class StoragePane : public WidgetBase {
 public:
  Live<TabMenu> Tab_All, Tab_Equip, Tab_Consumable, Tab_Etc;  // both sides name their nodes alike
  Live<Label> tmp_tabCountAll, tmp_tabCountEquip, tmp_tabCountConsumable, tmp_tabCountEtc;
  Live<Button> Btn_gold;
  Live<TabMenu> Tab_SortDesc;
  int itemEmptyCount = 20;  // cells at least
  Live<SmartGrid> grid;
  FIELDS(Tab_All, Tab_Equip, Tab_Consumable, Tab_Etc, tmp_tabCountAll, tmp_tabCountEquip, tmp_tabCountConsumable,
         tmp_tabCountEtc, Btn_gold, Tab_SortDesc, itemEmptyCount, grid)

  virtual void init();  // whenever its window opens
  void setGridPosFirst() { gridPosReset_ = true; }
  void selectSlot(ItemSlotType slotType);
  Callback<ItemSlotType> onFilterChanged;
  void OnItemClicked(const Ref<ItemSchema>& item);
  void OnMaterialClicked(const Ref<MaterialSchema>& stack);

  void DoInvalidate() override;
  void onWake() override;

 protected:
  virtual StorageWidgetType side() const = 0;
  virtual void showRoom(const TeamInfo& team) = 0;
  virtual void OnTabChanged(TabMenu& tab);
  virtual int countLeft(const Ref<MaterialSchema>& stack) const;
  static void plainTabs(Node& node, StoragePane& pane);
  void showAll();  // from the beginning

  Ref<TabMenuGroup> tabs_;

 private:
  void refreshInfos(const TeamInfo& team);
  void fillCell(int cell, ItemIconWidget& icon);
  StorageList::Tab tab() const;

  BagList list_;
  bool gridPosReset_ = false;
};

class StorageInventoryWidget : public StoragePane {
 public:
  Live<Label> tmp_gold, fmtExpandInven;
  Live<Button> Btn_ExpandInventory;
  Live<SellWidget> sellWidget;  // what it holds isn't counted here any more
  FIELDS(base<StoragePane>(this), tmp_gold, fmtExpandInven, Btn_ExpandInventory, sellWidget)
  static void plain(Node& node);

  void ChangeTab(std::string_view name);  // by the name of its node; all for another one
  bool isSelling() const;
  void onSplitConfirm(const Ref<MaterialSchema>& stack, int count);  // sells so many of them
  void onWake() override;

 protected:
  StorageWidgetType side() const override { return StorageWidgetType::Inventory; }
  void showRoom(const TeamInfo& team) override;
  int countLeft(const Ref<MaterialSchema>& stack) const override;
};

class StorageWidget : public StoragePane {
 public:
  Live<Label> tmp_inventoryCount;
  Live<Button> Btn_ExpandWarehouse, Btn_Transfer;  // the latter closes the details
  FIELDS(base<StoragePane>(this), tmp_inventoryCount, Btn_ExpandWarehouse, Btn_Transfer)
  static void plain(Node& node);

  void init() override;
  bool IsLoadWarehouse() const { return isLoadWarehouse_; }  // the server has told once what is stored
  void onWake() override;

 protected:
  StorageWidgetType side() const override { return StorageWidgetType::Storage; }
  void showRoom(const TeamInfo& team) override;
  void OnTabChanged(TabMenu& tab) override;

 private:
  void load();
  bool isLoadWarehouse_ = false;
};

}  // namespace Kelvo
