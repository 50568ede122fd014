/*
 * Lists the castle messages and works out the lowest bid that still wins a place in the battle for
 * a castle.
 */
#include "KelvoBattleLib/messages/guild/CastleMessages.h"

#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

RECORDS(CastleStateNotify::Info)
MESSAGES(castleMessages, CastleState_Subscribe, CastleStateNotify, CastleBattleBid_Request,
         CastleBattleBid_Request::Result, GuildCastleBidFailed, CastleBattle_Enter, CastleBattle_Enter::Result,
         CastleBattle_StateNotify, CastleBattle_Result)

int CastleStateNotify::Info::GetMinBidPrice() const {
  int owners = ownerGuild ? 1 : 0;
  // The owner uses up one of the MaxBidCount + 1 places, which leaves MaxBidCount for challengers.
  int places = CastleInfo::MaxBidCount + 1 - owners;
  // Skips the owner's entry at the front; max keeps the count from going below 0 when an owned
  // castle has no bids.
  auto challengers = bidList.tail(std::max(bidList.size() - owners, 0));
  // While a place is free, a bid of 1 is enough. This also keeps an empty list away from minBy.
  if (challengers.size() < places) return 1;
  // With all places taken, the weakest challenger must be outbid: bids of 5, 8 and 10 give 6.
  return challengers.minBy(&CastleBattleBidDetail::bid)->bid + 1;
}

}  // namespace KelvoBattleLib
