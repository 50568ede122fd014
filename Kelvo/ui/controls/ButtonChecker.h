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

// Decides when it is made, by what the signed-in character has. A refused press offers the way to the shop, if there is
// one, or shows the toast; those without a toast of the caller's say what is missing.
class ButtonChecker : public ButtonHandler::IChecker {
 public:
  using OnGoToShop = std::function<bool()>;  // true when it took care of the refusal

  explicit ButtonChecker(bool val, ToastKey disableToast = {}, OnGoToShop onGoToShop = {});
  ButtonChecker(ItemType itemType, int reqNum, OnGoToShop onGoToShop);
  ButtonChecker(const List<ItemType>& itemTypes, int reqNum, OnGoToShop onGoToShop);  // of all kinds together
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

// Asks at each press whether the feature is locked.
class ContentLockChecker : public ButtonHandler::IChecker {
 public:
  explicit ContentLockChecker(ContentType type) : contentType_(type) {}
  bool Check() override;
  void OnFailed() override;

 private:
  ContentType contentType_;
};

}  // namespace Kelvo
