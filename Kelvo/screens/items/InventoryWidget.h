#pragma once
#include "Kelvo/screens/items/BagPane.h"

namespace Kelvo {

class OpenAllItemBox;
class SellWidget;

// The player's bag. A tap opens the details of an item, or selects it while the player sells items or opens boxes.
class InventoryWidget : public BagPane {
 public:
  Live<Label> tmp_gold;
  Live<Button> Btn_Sell, Btn_MultiStrengthen, Btn_ExpandInventory;
  Live<Label> fmtExpandCraftInven, fmtExpandInven;
  Live<SellWidget> sellWidget;
  Live<OpenAllItemBox> openAllItemBoxWidget;
  FIELDS(base<BagPane>(this), tmp_gold, Btn_Sell, Btn_MultiStrengthen, Btn_ExpandInventory, fmtExpandCraftInven,
         fmtExpandInven, sellWidget, openAllItemBoxWidget)
  void plain(Node& node);

  void init();                             // call it whenever the window opens
  void selectSlot(ItemSlotType slotType);  // only highlights the slot; the bag still lists all items
  Callback<ItemSlotType> onFilterChanged;
  bool isSelling() const;
  bool isOpenAllBox() const;
  void OnSell();  // starts or ends selecting items for sale
  void OnItemClicked(const Ref<ItemSchema>& item) override;
  void OnMaterialClicked(const Ref<MaterialSchema>& material) override;

  void onWake() override;

 protected:
  void refreshInfos(const TeamInfo& team) override;
  int countOf(BagList::Tab tab, const TeamInfo& team) const override;
  int countLeft(const Ref<MaterialSchema>& stack) const override;
  bool isPicked(const Ref<IBelongItem>& entry) const override;
  bool fillCell(int cell, ItemIconWidget& icon) override;
  void OnTabChanged(TabMenu& tab) override;

 private:
  ItemSlotType slotType_{};
};

}  // namespace Kelvo
