#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ExchangeSchema;
}

namespace Kelvo {

class ItemAvailableClassesWidget;
class ItemIconWidget;

// Base of the player's own listings: collects the money, cancels, takes back. Once that is done, it leaves the list
// that it is in.
class ExchangeOwnListing : public WidgetBase {
 public:
  Ref<ExchangeSchema> info;
  void OnWithdraw();  // collects what was paid
  void OnCancel();
  void OnReclaimCanceled();  // takes back what was cancelled before

 protected:
  virtual bool asksBeforeCancel() const { return true; }

 private:
  template <class Request>
  void ask(const Ref<ExchangeSchema>& listing);
};

// A row of the lists: the goods, what they cost, how long they are for sale.
class ExchangeSchemaWidget : public ExchangeOwnListing {
 public:
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name, tmp_price, tmp_remainTime;
  Live<ItemAvailableClassesWidget> availableClasses;
  Live<Label> tmp_owned;  // how many of them the player has
  Live<Button> Btn_Cancel, Btn_Withdraw, Btn_Buy;
  FIELDS(icon, tmp_name, tmp_price, tmp_remainTime, availableClasses, tmp_owned, Btn_Cancel, Btn_Withdraw, Btn_Buy)
  static void plain(Node& node);

  Callback<const Ref<ExchangeSchema>&> callback;  // somebody wants to buy it
  void Set(const Ref<ExchangeSchema>& listing);
  void OnBuy();

  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 private:
  bool onSale_ = false;  // when it was drawn
};

}  // namespace Kelvo
