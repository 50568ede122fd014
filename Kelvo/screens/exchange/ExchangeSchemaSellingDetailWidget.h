/*
 * Declares the dialog for buying a listing: its owner passes the listing together with a callback,
 * and learns through that callback whether the purchase worked or came too late.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct ExchangeSchema;
}

namespace Kelvo {

class ItemDetailWindow;
class ItemIconWidget;
class UILabel;

// Dialog to buy another player's listing.
class ExchangeSchemaSellingDetailWidget : public WidgetBase {
 public:
  using OnBought = Callback<const Ref<ExchangeSchema>&, bool>;  // false if someone else has bought it first
  Live<ItemIconWidget> icon;
  Live<Label> tmp_name, tmp_totalPrice, tmp_remainTime;
  Live<UILabel> count, price;
  Live<Button> Btn_Detail, Btn_Buy;
  Live<ItemDetailWindow> detail;
  FIELDS(icon, tmp_name, tmp_totalPrice, tmp_remainTime, count, price, Btn_Detail, detail, Btn_Buy)
  void plain(Node& node);

  // Redraws at once and replaces the earlier callback. The listing must not be null.
  void Set(const Ref<ExchangeSchema>& listing, OnBought onBought);
  const Ref<ExchangeSchema>& info() const { return info_; }
  ItemType itemType() const { return itemType_; }
  void OnBuy();
  void OnDetail();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  // Ends a purchase, won or lost; `listing` is the one requested, which info_ may no longer be.
  void finish(const Ref<ExchangeSchema>& listing, bool success);
  Ref<ExchangeSchema> info_;
  // Copied from the listing in Set; the default value means that nothing has been set yet.
  ItemType itemType_{};
  OnBought onBought_;
};

}  // namespace Kelvo
