/*
 * Buys extra tickets for a content type within a daily limit. confirmAndBuy checks the limit, then
 * the material, asks the player and goes on to buyNow, which sends the request and stores the
 * ticket from the reply. The price leaves the local inventory only after that, in a callback
 * wrapped around the caller's own.
 */
#include "Kelvo/screens/dungeons/BuyTickets.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeStringUtil.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo::BuyTickets {

// Gives 0 without a team, so the whole limit then counts as left.
static int purchased(ContentType type) {
  auto team = Session::getTeamInfo();
  return team ? team->GetTicketRechargedCount(type, TimeUtil::getGameDay()) : 0;
}

void ShowRemaining(Live<Label> label, ContentType type) {
  // With a limit of 5 and 2 purchases made, this passes 3 and 5.
  if (auto rules = Data::row<ContentsUnlockTable>(type))
    GUIHelper::setRate(label, int64_t(rules->maxRechargeCount - purchased(type)), int64_t(rules->maxRechargeCount));
}

void buyNow(ContentType type, Callback<> onBought) {
  auto request = make<AddPaidTickets>();
  request->contentType = type;
  NetMsgExtension::RequestWithLock(request, Callback<AddPaidTickets::Result&>([onBought](auto& reply) {
                                     auto team = Session::getTeamInfo();
                                     // If the team is gone when the reply arrives, the callback
                                     // doesn't run either. The one passed by confirmAndBuy relies
                                     // on this and uses the team without a check.
                                     if (!team) return;
                                     team->SetTicket(reply.ticket);
                                     if (onBought) onBought();
                                   }));
}

void confirmAndBuy(ContentType type, Callback<> onBought) {
  auto rules = Data::row<ContentsUnlockTable>(type);
  if (!rules) return;
  int maxCount = rules->maxRechargeCount, bought = purchased(type);
  if (bought >= maxCount) {
    MessageWindow::ShowOk("maxdailyrechargecount");
    return;
  }
  auto material = ItemDescTool::BuildName(rules->rechargePriceType);
  auto team = Session::getTeamInfo();
  if (team && team->inventory->hasMaterial(rules->rechargePriceType, rules->rechargePrice)) {
    // rechargeableTime is a number of entries for this ticket type and a duration for others, so
    // both the text and the question depend on it.
    bool areEntries = rules->ticketType == TicketType::Entrance;
    auto more = areEntries ? Text(std::to_string(rules->rechargeableTime))
                           : TimeStringUtil::GetTimeString(rules->rechargeableTime, TimeStringUtil::fmtStr().plain);
    auto question = areEntries ? "addpaidentries" : "addpaidtickets";
    FormatArgs args{material, rules->rechargePrice, more, maxCount, maxCount - bought, maxCount};
    MessageWindow::ask(question, args, [type, rules, onBought] {
      buyNow(type, [rules, onBought] {
        Session::getTeamInfo()->inventory->payMaterial(rules->rechargePriceType, rules->rechargePrice);
        if (onBought) onBought();
      });
    });
    return;
  }
  auto menu = GoToShop::FindMenuCategory(rules->rechargePriceType, StoreMenuCategory::None);
  // None means that no shop menu was found for the material, so there is nothing to offer.
  if (menu != StoreMenuCategory::None) GoToShop::Offer("gotoshop_insufficientitem", menu, {material});
}

}  // namespace Kelvo::BuyTickets
