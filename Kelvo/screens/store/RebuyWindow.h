#pragma once
#include "Kelvo/screens/store/StoreResultItem.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"

namespace Kelvo {

class FullScreenBlockButton;
class PriceWidget;

// Exchanges a pet or a mount for another random one. The price rises each time.
class RebuyWindow : public WidgetWindow {
 public:
  Live<StoreResultItem> item;
  Live<StoreResultMoveAnimation> animationStoreResultItem;
  Live<FullScreenBlockButton> fullScreenBlockButton;
  Live<Button> Btn_Rebuy;
  Live<PriceWidget> RebuyPrice;
  Live<Label> rebuyDesc, warning;  // total and remaining number of exchanges
  FIELDS(base<WidgetWindow>(this), item, animationStoreResultItem, fullScreenBlockButton, Btn_Rebuy, RebuyPrice,
         rebuyDesc, warning)
  void plain(Node& node);

  // Without a config, the usual grades are announced.
  static void showResultEff(const Ref<IRebuyable>& rebuyable, const Ref<SystemMsgConfig>& systemMsgConfig);

  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void Set(const Ref<IRebuyable>& rebuyable, int rebuyCount);
  void RefreshUI();
  void OnRebuy();
  void onRebought(RebuyItem::Result& reply);
  void OpenCard();

  StoreResultElem elem_;
  int rebuyCount_ = 1;  // number of the next exchange, from 1
  Ref<SystemMsgConfig> systemMsgConfig_;
};

}  // namespace Kelvo
