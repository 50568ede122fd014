#pragma once
#include "Kelvo/screens/items/GetItemInfo.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Tells of better equipment.
class AlertEquipItemPopup : public PopUpBase {
 public:
  bool CheckIsSameSlot(const GetItemInfo& /*item*/) const { return false; }
  bool IsBetterThanItem(const GetItemInfo& /*item*/) const { return false; }
  void SetEquipItemPopUp(const Ref<GetItemInfo>& /*item*/) {}
};

}  // namespace Kelvo
