#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class ExchangeMyStatusWindow;
class ItemDetailWindow;
class ItemIconWidget;
class NumPad;

// Dialog to sell an item: asks for the price, and for the number if it is a stack.
class ExchangeRegisterWidget : public WidgetBase {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name;
  Live<Label> count, price;  // the price is for all items together
  Live<Button> Btn_count, Btn_price;
  Live<Node> countSelected, priceSelected;
  Live<Label> totalPrice, avgMarketPrice, registerFee, maxCount;
  Live<NumPad> numpadWithMax, numpad;  // for the number, and for the price
  Live<ItemDetailWindow> itemDetail;
  Live<Button> Btn_Detail, Btn_Confirm;
  FIELDS(icon, tmp_name, count, price, Btn_count, Btn_price, countSelected, priceSelected, totalPrice, avgMarketPrice,
         registerFee, maxCount, numpadWithMax, numpad, itemDetail, Btn_Detail, Btn_Confirm)
  void plain(Node& node);

  // `registeredCount` is the number of listings that the player already has.
  void Set(const Ref<IBelongItem>& belong, int registeredCount, Live<ExchangeMyStatusWindow> page);
  int GetCount() const { return count_; }
  int GetPrice() const { return price_; }
  int getMaxCount() const;
  static int64_t GetRegisterFee(int64_t totalPrice);  // in gold

  void OnCount();
  void OnPrice();
  void OnDetail();
  void OnConfirm();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void requestMarketPrice();
  void edit(bool amount);
  void sell();

  Ref<IBelongItem> belong_;
  int registeredCount_ = 0;
  Live<ExchangeMyStatusWindow> exchangeMyStatusWindow_;
  int count_ = 1, price_ = 0;
};

}  // namespace Kelvo
