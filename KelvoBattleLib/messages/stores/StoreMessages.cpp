/*
 * Registers the store messages and copies purchase results between replies.
 */
#include "KelvoBattleLib/messages/stores/StoreMessages.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(storeMessages, BuyItem, BuyItem::Result, RebuyItem, RebuyItem::Result)

void BuyItem::Result::CopyFrom(const Result& other) {
  // The assignment overwrites the index that ties this reply to its own request.
  int answered = reqPacketIdx;
  *this = other;
  reqPacketIdx = answered;
}

}  // namespace KelvoBattleLib
