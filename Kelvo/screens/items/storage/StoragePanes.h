#pragma once
#include "Kelvo/screens/items/BagPane.h"
#include "Kelvo/screens/items/storage/StorageList.h"

namespace Kelvo {

class SellWidget;

// Base of both sides of the storage window. A tap opens the details of an item, which can move it to the other side.
// The tabs of both sides must have the same node names.
class StoragePane : public BagPane {
 public:
  virtual void init();  // call it whenever the window opens
  void selectSlot(ItemSlotType slotType);
  Callback<ItemSlotType> onFilterChanged;
  void OnItemClicked(const Ref<ItemSchema>& item) override;
  void OnMaterialClicked(const Ref<MaterialSchema>& stack) override;

 protected:
  virtual StorageWidgetType side() const = 0;
  virtual void showRoom(const TeamInfo& team) = 0;
  void refreshInfos(const TeamInfo& team) override;
  int countOf(BagList::Tab tab, const TeamInfo& team) const override;
  bool fillCell(int cell, ItemIconWidget& icon) override;
  static void plainTabs(Node& node, StoragePane& pane);
  void showAll();  // selects the first tab and scrolls to the top
};

class StorageInventoryWidget : public StoragePane {
 public:
  Live<Label> tmp_gold, fmtExpandInven;
  Live<Button> Btn_ExpandInventory;
  Live<SellWidget> sellWidget;  // its entries are subtracted from the amounts shown here
  FIELDS(base<BagPane>(this), tmp_gold, fmtExpandInven, Btn_ExpandInventory, sellWidget)
  void plain(Node& node);

  void ChangeTab(std::string_view name);  // selects the tab with this node name, or Tab_All if there is none
  bool isSelling() const;
  void onSplitConfirm(const Ref<MaterialSchema>& stack, int count);  // adds `count` items of the stack to the sale
  void onWake() override;

 protected:
  StorageWidgetType side() const override { return StorageWidgetType::Inventory; }
  void showRoom(const TeamInfo& team) override;
  int countLeft(const Ref<MaterialSchema>& stack) const override;
};

class StorageWidget : public StoragePane {
 public:
  Live<Label> tmp_inventoryCount;
  Live<Button> Btn_ExpandWarehouse, Btn_Transfer;  // Btn_Transfer only closes the details
  FIELDS(base<BagPane>(this), tmp_inventoryCount, Btn_ExpandWarehouse, Btn_Transfer)
  void plain(Node& node);

  void init() override;
  bool IsLoadWarehouse() const { return isLoadWarehouse_; }  // whether the stored items have been loaded once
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
