#pragma once
#include "Kelvo/screens/shops/ShopWindow.h"

namespace Kelvo {

// A shop that sells items for other items, one at a time.
class CollectorShopWindow : public ShopWindow {
 public:
  Live<SmartGrid> priceGrid;  // price of the selected item, next to what the character has
  Live<Button> Btn_Buy;
  Live<Label> purchaseCount;
  FIELDS(base<ShopWindow>(this), priceGrid, Btn_Buy, purchaseCount)
  void plain(Node& node);

  void DoInvalidate() override;
  void onWake() override;

 protected:
  bool FilterError(LobbyNpc& seller) override { return !sells(seller, NpcType::NpcShop); }
  void onOpened() override;

 private:
  void showPrice();
  void OnBuy();
};

}  // namespace Kelvo
