#pragma once
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "TovakCoreLib/math/Colour.h"

namespace Kelvo {

// Time that is left for today in a dungeon that is played on time, and more of it for a price.
class DungeonTicketTimerWidget : public BattleTimer {
 public:
  Live<Button> Btn_BuyTicket;
  Live<Label> tmp_remain_moreTimeItem;
  Live<Node> objMoreTime;
  Colour colorFail, colorSuccess;
  FIELDS(base<BattleTimer>(this), Btn_BuyTicket, tmp_remain_moreTimeItem, objMoreTime, colorFail, colorSuccess)
  static void plain(Node& node);

  bool isExiting = false;                                       // the player leaves, and his time stands still
  void Init(ContentType contentType);                           // where tickets aren't time, it isn't seen
  void UpdateElapsedSec(uint32_t startUsec, uint32_t endUsec);  // Unix seconds: since when he is here, and now
  void UpdateMoreTimeItemCount();
  void OnBuy();
  void onWake() override;

 private:
  ContentType contentType_{};
};

}  // namespace Kelvo
