#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {
class WidgetWindow;
}

// Offers the shop to who lacks something. True when they took care of the refusal.
namespace Kelvo::GoToShop {
bool Crystal();
bool Gold();
bool Topaz();
bool Package();
bool Consumption(int msgKeyNum, StoreMenuCategory menu);
bool Material(StoreMenuCategory menu);
bool Material(ItemType type);
bool Point(const Text& msgKey, RewardType type);
// The message is one of "messagewindow".
bool Offer(const Text& msgKey, StoreMenuCategory menu, const FormatArgs& args = {});
bool Offer(RewardType type);
bool Offer(const StorePriceInfo& price);
bool ExpandInventory();  // more places for the bag

Live<WidgetWindow> OpenStore(StoreMenuCategory menu);  // none while it is locked

// The page of the store that sells it.
StoreMenuCategory FindMenuCategory(RewardType type, StoreMenuCategory otherwise);
StoreMenuCategory FindMenuCategory(ItemType type, StoreMenuCategory otherwise);
StoreMenuCategory FindMenuCategory(const StorePriceInfo& price, StoreMenuCategory otherwise);

}  // namespace Kelvo::GoToShop
