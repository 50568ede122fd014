/*
 * Registers the messages of the exchange. They need no serialization code here, since each one
 * lists its fields with FIELDS in the header, unlike messages that are marked with FIELDS_BY_HAND.
 */
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(exchangeMessages, Exchange_MyStatus, Exchange_MyStatus::Result, Exchange_NotifyState, Exchange_GetMarketPrice,
         Exchange_GetMarketPrice::Result, Exchange_Register, Exchange_Register::Result, Exchange_Cancel,
         Exchange_Cancel::Result, Exchange_ReclaimCanceled, Exchange_ReclaimCanceled::Result, Exchange_Withdraw,
         Exchange_Withdraw::Result, Exchange_Search, Exchange_Search::Result, Exchange_Buy, Exchange_Buy::Result)

}  // namespace KelvoBattleLib
