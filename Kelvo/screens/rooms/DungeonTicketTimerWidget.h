#pragma once
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "TovakCoreLib/math/Colour.h"

namespace Kelvo {

// Shows how much of the daily time is left in a dungeon with a time limit, and sells more of it.
class DungeonTicketTimerWidget : public BattleTimer {
 public:
  Live<Button> Btn_BuyTicket;
  Live<Label> tmp_remain_moreTimeItem;
  Live<Node> objMoreTime;
  Colour colorFail, colorSuccess;
  FIELDS(base<BattleTimer>(this), Btn_BuyTicket, tmp_remain_moreTimeItem, objMoreTime, colorFail, colorSuccess)
  void plain(Node& node);

  bool isExiting = false;              // stops the countdown while the player is leaving
  void Init(ContentType contentType);  // hides the widget if the content isn't limited by time
  // Unix time in seconds: when the player entered, and now.
  void UpdateElapsedSec(uint32_t startUsec, uint32_t endUsec);
  void UpdateMoreTimeItemCount();
  void OnBuy();
  void onWake() override;

 private:
  ContentType contentType_{};
};

}  // namespace Kelvo
