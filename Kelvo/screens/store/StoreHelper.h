#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"

namespace Kelvo {

class PriceWidget;

// Rules of all stores: who is offered what, whether he can pay, and what follows when he has.
//
//   auto request = make<BuyItem>();
//   request->storeId = offer->id;
//   request->amount = 1;
//   StoreHelper::buy(request);
namespace StoreHelper {

// --- what is offered

using Goods = List<Ptr<const StoreData>>;
Goods checkStoreGroup(const Goods& entries);             // those for this character; of a chain only the next one
int GetPurchaseCount(const StoreData& entry);            // that its limit counts now
int GetPurchasableCountByLimit(const StoreData& entry);  // -1 without a character
bool isAbleCheckPurchasedCount(const Text& storeId);     // whether its limit leaves any
bool isLearned(const StoreData& entry);                  // a recipe that the character knows

// --- before the purchase

BuyItem::ResultType check(const StorePriceInfo& price, int amount);  // Ok, or what the character lacks
bool refuseLocked(const Text& storeId);  // true when the server doesn't sell it now; the player is told
// The second button is only there for a second price. They say what is missing.
void SetBuyConfirmButtonAndPrices(Live<PriceWidget> price, Live<Button> Btn_Confirm, Live<PriceWidget> price2,
                                  Live<Button> Btn_Confirm2, const StoreData& entry, int amount);
void SetTitle(Live<Label> label, const StoreData& entry);  // the first line of its name
void onError(BuyItem::ResultType err, Ptr<const StorePriceInfo> price = nullptr);
void ShowStoreWindowForPoint(StoreMenuCategory menu);  // for who lacks points

// --- the purchase

// Sends the request, unless the last one still waits for its answer, and does what follows. `onReply` comes after that.
bool buy(const Ref<BuyItem>& request, Callback<const BuyItem::Result&> onReply = {});
// For replies to other requests: counts the purchase, gives the goods, takes the materials that were paid, shows it.
void onBuyResult(const BuyItem::Result& result, bool skipResultEff);
void showResultMsg(const BuyItem::Result& result, bool skipResultEff);  // the last step alone
Text buildResultMsg(const BuyItem::Result& result);
void payMaterial(const StorePriceInfo& price);                    // for who pays a store's price for something else
void payMaterial(const List<Ref<StorePriceMaterialElem>>& paid);  // as a reply names them

}  // namespace StoreHelper

}  // namespace Kelvo
