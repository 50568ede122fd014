#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {
class WidgetWindow;
}

// Offer the shop to a player who lacks something. Return true if they handled the refused click.
namespace Kelvo::GoToShop {
bool Crystal();
bool Gold();
bool Topaz();
bool Package();
bool Consumption(int msgKeyNum, StoreMenuCategory menu);
bool Material(StoreMenuCategory menu);
bool Material(ItemType type);
bool Point(const Text& msgKey, RewardType type);
// The message is a key of the category "messagewindow".
bool Offer(const Text& msgKey, StoreMenuCategory menu, const FormatArgs& args = {});
bool Offer(RewardType type);
bool Offer(const StorePriceInfo& price);
bool ExpandInventory();  // offers more inventory slots

Live<WidgetWindow> OpenStore(StoreMenuCategory menu);  // null while the store is locked

// Returns the store page that sells this, or `otherwise` if there is none.
StoreMenuCategory FindMenuCategory(RewardType type, StoreMenuCategory otherwise);
StoreMenuCategory FindMenuCategory(ItemType type, StoreMenuCategory otherwise);
StoreMenuCategory FindMenuCategory(const StorePriceInfo& price, StoreMenuCategory otherwise);

}  // namespace Kelvo::GoToShop
