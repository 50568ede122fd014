#pragma once
#include "Kelvo/screens/items/BagPane.h"

namespace Kelvo {

class OpenAllItemBox;
class SellWidget;

// The bag, with its tabs. A tap opens the details of a thing, or picks it while boxes are opened or things are sold.
class InventoryWidget : public BagPane {
 public:
  Live<Label> tmp_gold;
  Live<Button> Btn_Sell, Btn_MultiStrengthen, Btn_ExpandInventory;
  Live<Label> fmtExpandCraftInven, fmtExpandInven;
  Live<SellWidget> sellWidget;
  Live<OpenAllItemBox> openAllItemBoxWidget;
  FIELDS(base<BagPane>(this), tmp_gold, Btn_Sell, Btn_MultiStrengthen, Btn_ExpandInventory, fmtExpandCraftInven,
         fmtExpandInven, sellWidget, openAllItemBoxWidget)
  static void plain(Node& node);

  void init();                             // whenever its window opens
  void selectSlot(ItemSlotType slotType);  // for the highlight alone
  Callback<ItemSlotType> onFilterChanged;
  bool isSelling() const;
  bool isOpenAllBox() const;
  void OnSell();  // begins or ends picking what is to be sold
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
