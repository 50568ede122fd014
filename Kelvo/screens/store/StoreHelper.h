#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"

namespace Kelvo {

class PriceWidget;

// Rules of all stores: which goods a character can buy, whether he can pay, and what a purchase changes.
//
//   auto request = make<BuyItem>();
//   request->storeId = offer->id;
//   request->amount = 1;
//   StoreHelper::buy(request);
namespace StoreHelper {

// --- available goods

using Goods = List<Ptr<const StoreData>>;
Goods checkStoreGroup(const Goods& entries);             // goods for this character; only the next one of a chain
int GetPurchaseCount(const StoreData& entry);            // number of purchases that count towards the limit
int GetPurchasableCountByLimit(const StoreData& entry);  // -1 if there is no character
bool isAbleCheckPurchasedCount(const Text& storeId);     // whether the limit allows another purchase
bool isLearned(const StoreData& entry);                  // a recipe that the character knows

// --- before the purchase

BuyItem::ResultType check(const StorePriceInfo& price, int amount);  // Ok, or what the character lacks
bool refuseLocked(const Text& storeId);  // returns true and notifies the player if the server doesn't sell it now
// The second button is only active if there is a second price. The buttons tell the player what is missing.
void SetBuyConfirmButtonAndPrices(Live<PriceWidget> price, Live<Button> Btn_Confirm, Live<PriceWidget> price2,
                                  Live<Button> Btn_Confirm2, const StoreData& entry, int amount);
void SetTitle(Live<Label> label, const StoreData& entry);  // the first line of its name
void onError(BuyItem::ResultType err, Ptr<const StorePriceInfo> price = nullptr);
void ShowStoreWindowForPoint(StoreMenuCategory menu);  // for players without enough points

// --- the purchase

// Sends the request and applies the reply, and then calls `onReply`. Returns false if the previous request is still
// unanswered.
bool buy(const Ref<BuyItem>& request, Callback<const BuyItem::Result&> onReply = {});
// For replies to other requests: counts the purchase, adds the goods, removes the paid materials, and shows the result.
void onBuyResult(const BuyItem::Result& result, bool skipResultEff);
void showResultMsg(const BuyItem::Result& result, bool skipResultEff);  // only shows the result
Text buildResultMsg(const BuyItem::Result& result);
void payMaterial(const StorePriceInfo& price);                    // for other features that use the price of a store
void payMaterial(const List<Ref<StorePriceMaterialElem>>& paid);  // as listed in a reply

}  // namespace StoreHelper

}  // namespace Kelvo
