#pragma once
#include <functional>

#include "Kelvo/ui/ButtonHandler.h"
#include "Kelvo/ui/Toast.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct StorePriceInfo;
}

namespace Kelvo {

// Decides when it is made. A refused press offers the way to the shop, if there is one, or shows the toast.
class ButtonChecker : public ButtonHandler::IChecker {
 public:
  using OnGoToShop = std::function<bool()>;

  explicit ButtonChecker(bool val, ToastKey disableToast = {}, OnGoToShop onGoToShop = {});
  ButtonChecker(ItemType itemType, int reqNum, OnGoToShop onGoToShop);
  ButtonChecker(List<ItemType> itemTypes, int reqNum, OnGoToShop onGoToShop);
  ButtonChecker(ItemType itemType, int reqNum, ToastKey disableToast, OnGoToShop onGoToShop);
  ButtonChecker(RewardType type, int64_t reqVal, OnGoToShop onGoToShop);
  ButtonChecker(RewardType type, int64_t reqVal, ToastKey disableToast, OnGoToShop onGoToShop);
  ButtonChecker(const StorePriceInfo& price, int amount);
  ButtonChecker(const StorePriceInfo& price, int amount, ToastKey disableToast, OnGoToShop onGoToShop);

  bool Check() override;
  void OnFailed() override;
};

// Asks at each press whether the feature is locked.
class ContentLockChecker : public ButtonHandler::IChecker {
 public:
  explicit ContentLockChecker(ContentType type);
  bool Check() override;
  void OnFailed() override;
};

}  // namespace Kelvo
