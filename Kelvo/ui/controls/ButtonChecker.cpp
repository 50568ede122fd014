/*
 * Decides whether a click may go through and what a refused one shows. Each ButtonChecker
 * constructor turns its requirement into a bool and a toast and delegates until the first
 * constructor stores them. The answer is therefore fixed at construction, and a change in the
 * team's items or points needs a new checker. ContentLockChecker stores just the content type and
 * looks up the lock on each call.
 */
#include "Kelvo/ui/controls/ButtonChecker.h"

#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

namespace {

// Without a team, this check and the ones below fail even for an amount of 0.
bool hasMaterial(ItemType type, int amount) {
  auto team = Session::getTeamInfo();
  return team && team->inventory->hasMaterial(type, amount);
}
// An empty list fails too, even for an amount of 0.
bool hasMaterial(const List<ItemType>& types, int amount) {
  auto team = Session::getTeamInfo();
  return team && !types.isEmpty() && team->inventory->countMaterial(types) >= amount;
}
bool hasPoint(RewardType type, int64_t amount) {
  auto team = Session::getTeamInfo();
  return team && team->getPoint(type) >= amount;
}
bool canPay(const StorePriceInfo& price, int amount) {
  auto team = Session::getTeamInfo();
  return team && StoreRules::checkPrice(*team, price, amount) == BuyItem::ResultType::Ok;
}

ToastKey missingToast(ItemType type) {
  return Toast::KeyWithParam("insufficientmaterial_automsg", {ItemDescTool::BuildName(type, true, false)});
}
ToastKey missingToast(RewardType type) {
  return Toast::KeyWithParam("insufficientpoint_automsg", {StoreDescTool::BuildPointName(type)});
}
// A material price gets a general message without an item name; other prices name their point
// type.
ToastKey missingToast(const StorePriceInfo& price) {
  return price.paymentType == RewardType::Material ? Toast::Key("InsufficientMaterial")
                                                   : missingToast(price.paymentType);
}

}  // namespace

ButtonChecker::ButtonChecker(bool val, ToastKey disableToast, OnGoToShop onGoToShop)
    : val_(val), disableToast_(std::move(disableToast)), onGoToShop_(std::move(onGoToShop)) {}

ButtonChecker::ButtonChecker(ItemType itemType, int reqNum, OnGoToShop onGoToShop)
    : ButtonChecker(itemType, reqNum, missingToast(itemType), std::move(onGoToShop)) {}
// The toast names just the first type, though all of them count. An empty list gets neither a
// toast nor the shop callback, so its click is refused silently; the test for emptiness also
// guards itemTypes[0].
ButtonChecker::ButtonChecker(const List<ItemType>& itemTypes, int reqNum, OnGoToShop onGoToShop)
    : ButtonChecker(hasMaterial(itemTypes, reqNum), itemTypes.isEmpty() ? ToastKey() : missingToast(itemTypes[0]),
                    itemTypes.isEmpty() ? nullptr : std::move(onGoToShop)) {}
ButtonChecker::ButtonChecker(ItemType itemType, int reqNum, ToastKey disableToast, OnGoToShop onGoToShop)
    : ButtonChecker(hasMaterial(itemType, reqNum), std::move(disableToast), std::move(onGoToShop)) {}

ButtonChecker::ButtonChecker(RewardType type, int64_t reqVal, OnGoToShop onGoToShop)
    : ButtonChecker(type, reqVal, missingToast(type), std::move(onGoToShop)) {}
ButtonChecker::ButtonChecker(RewardType type, int64_t reqVal, ToastKey disableToast, OnGoToShop onGoToShop)
    : ButtonChecker(hasPoint(type, reqVal), std::move(disableToast), std::move(onGoToShop)) {}

// Without a team there is no toast, so the refused click stays silent.
ButtonChecker::ButtonChecker(const StorePriceInfo& price, int amount)
    : ButtonChecker(price, amount, Session::getTeamInfo() ? missingToast(price) : ToastKey(), {}) {}
ButtonChecker::ButtonChecker(const StorePriceInfo& price, int amount, ToastKey disableToast, OnGoToShop onGoToShop)
    : ButtonChecker(canPay(price, amount), std::move(disableToast), std::move(onGoToShop)) {}

void ButtonChecker::OnFailed() {
  if (onGoToShop_ && onGoToShop_()) return;
  Toast::ShowMsg(disableToast_);
}

static bool isLocked(ContentType type, UnlockParamType& lockedBy) {
  return ContentsUnlockStore::Instance->getState(type, true, lockedBy) == ContentLockState::Lock;
}

bool ContentLockChecker::Check() {
  UnlockParamType lockedBy{};
  return !isLocked(contentType_, lockedBy);
}

// Looks up the lock again, because Check() doesn't keep lockedBy and the message needs it. If the
// lock has gone since then, nothing is shown.
void ContentLockChecker::OnFailed() {
  UnlockParamType lockedBy{};
  if (isLocked(contentType_, lockedBy)) ContentsButton::ShowLockedMsg(contentType_, lockedBy);
}

}  // namespace Kelvo
