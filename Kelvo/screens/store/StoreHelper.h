#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"

namespace Kelvo {

// Whether the player can pay, and what follows when he has.
namespace StoreHelper {
inline BuyItem::ResultType check(const StorePriceInfo& /*price*/, int /*amount*/) { return {}; }
inline void payMaterial(const StorePriceInfo& /*price*/) {}
inline void onBuyResult(const BuyItem::Result& /*result*/, bool /*skipResultEff*/) {}
inline bool isAbleCheckPurchasedCount(const Text& /*storeId*/) { return true; }
}  // namespace StoreHelper

}  // namespace Kelvo
