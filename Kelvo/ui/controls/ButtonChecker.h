#pragma once
#include <functional>

#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct StorePriceInfo;
}

namespace Kelvo {

// Allows a click if the signed-in character has the required items or points, as checked by the constructor. A refused
// click calls onGoToShop, if set. If that returns false, the toast is shown; the default one names what is missing.
class ButtonChecker : public ButtonHandler::IChecker {
 public:
  using OnGoToShop = std::function<bool()>;  // returns true if it handled the refused click

  explicit ButtonChecker(bool val, ToastKey disableToast = {}, OnGoToShop onGoToShop = {});
  ButtonChecker(ItemType itemType, int reqNum, OnGoToShop onGoToShop);
  // Counts all types together.
  ButtonChecker(const List<ItemType>& itemTypes, int reqNum, OnGoToShop onGoToShop);
  ButtonChecker(ItemType itemType, int reqNum, ToastKey disableToast, OnGoToShop onGoToShop);
  ButtonChecker(RewardType type, int64_t reqVal, OnGoToShop onGoToShop);
  ButtonChecker(RewardType type, int64_t reqVal, ToastKey disableToast, OnGoToShop onGoToShop);
  ButtonChecker(const StorePriceInfo& price, int amount);
  ButtonChecker(const StorePriceInfo& price, int amount, ToastKey disableToast, OnGoToShop onGoToShop);

  bool Check() override { return val_; }
  void OnFailed() override;

 private:
  bool val_;
  ToastKey disableToast_;
  OnGoToShop onGoToShop_;
};

// Refuses clicks while the feature is locked, as checked at each click.
class ContentLockChecker : public ButtonHandler::IChecker {
 public:
  explicit ContentLockChecker(ContentType type) : contentType_(type) {}
  bool Check() override;
  void OnFailed() override;

 private:
  ContentType contentType_;
};

}  // namespace Kelvo
