/*
 * Both checkers answer false from Check() whatever they were made with, and their OnFailed() does
 * nothing. The constructors don't keep their arguments, so a price, an item count or a shop
 * callback has no influence on the answer.
 */
#include "Kelvo/ui/ButtonChecker.h"

#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

ButtonChecker::ButtonChecker(bool, ToastKey, OnGoToShop) {}
ButtonChecker::ButtonChecker(ItemType, int, OnGoToShop) {}
ButtonChecker::ButtonChecker(List<ItemType>, int, OnGoToShop) {}
ButtonChecker::ButtonChecker(ItemType, int, ToastKey, OnGoToShop) {}
ButtonChecker::ButtonChecker(RewardType, int64_t, OnGoToShop) {}
ButtonChecker::ButtonChecker(RewardType, int64_t, ToastKey, OnGoToShop) {}
ButtonChecker::ButtonChecker(const StorePriceInfo&, int) {}
ButtonChecker::ButtonChecker(const StorePriceInfo&, int, ToastKey, OnGoToShop) {}
bool ButtonChecker::Check() { return {}; }
void ButtonChecker::OnFailed() {}
ContentLockChecker::ContentLockChecker(ContentType) {}
bool ContentLockChecker::Check() { return {}; }
void ContentLockChecker::OnFailed() {}

}  // namespace Kelvo
