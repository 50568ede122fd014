#pragma once
#include "Kelvo/screens/shops/ShopWindow.h"

namespace Kelvo {

// Shop that takes things for its goods, one at a time.
class CollectorShopWindow : public ShopWindow {
 public:
  Live<SmartGrid> priceGrid;  // what the selected one costs, beside what the character has
  Live<Button> Btn_Buy;
  Live<Label> purchaseCount;
  FIELDS(base<ShopWindow>(this), priceGrid, Btn_Buy, purchaseCount)
  static void plain(Node& node);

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
