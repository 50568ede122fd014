#pragma once
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Offers to equip an item, pet or vehicle that is better than the current one.
class AlertEquipItemPopup : public PopUpBase {
 public:
  Live<ItemIconWidget> itemIconWidget;
  Live<Button> btnEquip, btnClose;
  Live<Label> tmpItemName;
  FIELDS(itemIconWidget, btnEquip, btnClose, tmpItemName)
  void plain(Node& node);

  const Ref<GetItemInfo>& Item() const { return item_; }
  void SetEquipItemPopUp(const Ref<GetItemInfo>& item);
  bool CheckIsSameSlot(const GetItemInfo& other) const;
  bool IsBetterThanItem(const GetItemInfo& other) const;  // whether `other` is better than the offered one
  void OnEquipNow();
  void onWake() override;

 private:
  Ref<GetItemInfo> item_;
};

}  // namespace Kelvo
