#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ExchangeSchema;
}

namespace Kelvo {

class ItemAvailableClassesWidget;
class ItemIconWidget;

// Base of widgets for the player's own listings: collects the earnings, cancels a listing, or takes back its goods.
// Afterwards, the listing is removed from the list that contains the widget.
class ExchangeOwnListing : public WidgetBase {
 public:
  Ref<ExchangeSchema> info;
  void OnWithdraw();  // collects the earnings
  void OnCancel();
  void OnReclaimCanceled();  // takes back the goods of a cancelled listing

 protected:
  virtual bool asksBeforeCancel() const { return true; }

 private:
  template <class Request>
  void ask(const Ref<ExchangeSchema>& listing);
};

// A row in a list of listings: goods, price and remaining time.
class ExchangeSchemaWidget : public ExchangeOwnListing {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name, tmp_price, tmp_remainTime;
  Live<ItemAvailableClassesWidget> availableClasses;
  Live<Label> tmp_owned;  // how many the player already has
  Live<Button> Btn_Cancel, Btn_Withdraw, Btn_Buy;
  FIELDS(icon, tmp_name, tmp_price, tmp_remainTime, availableClasses, tmp_owned, Btn_Cancel, Btn_Withdraw, Btn_Buy)
  void plain(Node& node);

  Callback<const Ref<ExchangeSchema>&> callback;  // called when the player wants to buy it
  void Set(const Ref<ExchangeSchema>& listing);
  void OnBuy();

  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 private:
  bool onSale_ = false;  // state at the last redraw
};

}  // namespace Kelvo
