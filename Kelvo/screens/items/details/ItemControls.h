#pragma once
#include <functional>

#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// An action for an entry of the bag, with a button in its details.
ENUM(ItemControl, Equip, UnEquip, Use, Sell, Strengthen, Restore, Option, IdentifyNormal, IdentifyHigh, Lock,
     HideCostume, Fix, MoveToInventory);

// Whether an action is offered for an entry, and why it can't be done now.
struct ItemControlState {
  bool shown = false;
  bool refused = false;
  ToastKey refusal;             // toast for the first reason
  std::function<bool()> offer;  // instead of a toast, opens the store for the missing items
};
ItemControlState checkControl(ItemControl control, const IBelongItem& entry, const TeamInfo& team);

// Price for identifying an item.
struct IdentifyCost {
  int64_t owned = 0;
  int needed = 0;  // 0 if this way isn't available for the item
  ItemType stone{};
};
IdentifyCost identifyCost(const IBelongItem& item, const TeamInfo& team, bool highclass);

}  // namespace Kelvo
