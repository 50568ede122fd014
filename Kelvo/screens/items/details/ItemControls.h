#pragma once
#include <functional>

#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

// Action for a thing of the bag, a button in its details.
ENUM(ItemControl, Equip, UnEquip, Use, Sell, Strengthen, Restore, Option, IdentifyNormal, IdentifyHigh, Lock,
     HideCostume, Fix, MoveToInventory);

// Whether it is offered for that thing, and why it can't be done now.
struct ItemControlState {
  bool shown = false;
  bool refused = false;
  ToastKey refusal;             // of the first reason
  std::function<bool()> offer;  // in place of it: the store sells what is missing
};
ItemControlState checkControl(ItemControl control, const IBelongItem& entry, const TeamInfo& team);

// Price for identifying an item.
struct IdentifyCost {
  int64_t owned = 0;
  int needed = 0;  // 0 where this way isn't offered
  ItemType stone{};
};
IdentifyCost identifyCost(const IBelongItem& item, const TeamInfo& team, bool highclass);

}  // namespace Kelvo
